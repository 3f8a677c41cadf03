using System.Globalization;

namespace Bopster;

/// <summary>Small values by key, kept in the preferences at once.</summary>
public interface IPrefsStore
{
    void Set(string key, object? value);

    T Get<T>(string key, T defaultValue);

    void Delete(string key);
}

/// <summary>
/// Turns values of a few kinds into preferences and back: whole numbers within 32 bits, floats and texts. The stores
/// that derive from it add their keys and keep nothing in memory.
/// </summary>
public abstract class PrefsStoreBase : IPrefsStore
{
    public void Set(string key, object? value)
    {
        var kind = Type.GetTypeCode(value?.GetType());
        Log.Info($"typecode: {kind}, {(int)kind}");
        switch (value)
        {
            case short or int or long:
                Prefs.SetInt(key, Convert.ToInt32(value, CultureInfo.InvariantCulture));
                break;
            case float number:
                Prefs.SetFloat(key, number);
                break;
            case string text:
                Prefs.SetText(key, text);
                break;
            default:
                throw new NotSupportedException($"Unsupport type: {kind}");
        }
    }

    public T Get<T>(string key, T defaultValue)
    {
        object? value = Type.GetTypeCode(typeof(T)) switch
        {
            TypeCode.Int16 => (short)Prefs.GetInt(key, Convert.ToInt32(defaultValue, CultureInfo.InvariantCulture)),
            TypeCode.Int32 => Prefs.GetInt(key, Convert.ToInt32(defaultValue, CultureInfo.InvariantCulture)),
            TypeCode.Int64 => (long)Prefs.GetInt(key, Convert.ToInt32(defaultValue, CultureInfo.InvariantCulture)),
            TypeCode.Single => Prefs.GetFloat(key, Convert.ToSingle(defaultValue, CultureInfo.InvariantCulture)),
            TypeCode.String => Prefs.GetText(key, defaultValue as string),
            var kind => throw new NotSupportedException($"Unsupport type: {typeof(T).Name}, {kind}"),
        };
        return (T)value!;
    }

    public void Delete(string key) => Prefs.Delete(key);
}
