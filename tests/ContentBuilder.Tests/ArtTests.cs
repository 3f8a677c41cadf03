using System.IO.Compression;
using System.Text.Json;
using ContentBuilder.Art;

namespace ContentBuilder.Tests;

public sealed class ArtTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("art").FullName;

    public void Dispose() => Directory.Delete(root, recursive: true);

    /// <summary>
    /// The game puts a figure together from its parts. With everything at rest that must be the drawing itself: joints inside
    /// joints and transforms, clips and colours from elsewhere, things drawn behind, between and over the moving parts.
    /// </summary>
    [Fact]
    public void AFigurePutTogetherAgainLooksLikeItsDrawing()
    {
        Draw("boat/moored.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" data-figure="boat" data-parts="hull flag" stroke-linejoin="round">
            <defs><linearGradient id="sea" x2="0" y2="1"><stop offset="0" stop-color="#19C9B2"/><stop offset="1" stop-color="#2B2A5E"/></linearGradient></defs>
            <rect y="120" width="200" height="80" fill="url(#sea)"/>
            <g transform="translate(100 120) scale(2)" fill="#FF5D5D" stroke="#1B1633">
              <g id="hull" data-pivot="0,5">
                <clipPath id="bow"><path id="shape" d="M-30,0H30L20,20H-20Z"/></clipPath>
                <g clip-path="url(#bow)"><rect x="-40" width="80" height="9" fill="#FFF4DC"/></g>
                <g id="flag" data-pivot="0,-30" transform="rotate(12 0 -30)"><path d="M0,-30h22l-6,6l6,6h-22Z"/></g>
                <use href="#shape" fill="none" stroke-width="4"/>
              </g>
            </g>
            <circle cx="40" cy="160" r="25" fill="#FFB627" opacity=".6"/>
            </svg>
            """);
        string art = Build();

        var sprites = Read(Path.Combine(art, "full", "boat.json")).GetProperty("sprites");
        var figure = Read(Path.Combine(art, "figures", "boat.json"));
        byte[] page = ReadPage(Path.Combine(art, "full", "boat-0.tex"), out int width);
        const int Side = 480;
        byte[] whole = new byte[Side * Side * 4], together = new byte[Side * Side * 4];
        Put(whole, sprites.GetProperty("moored"), 0, 0);
        var places = new List<(double X, double Y)>();
        foreach (var part in figure.GetProperty("parts").EnumerateArray())
        {
            int parent = part.GetProperty("parent").GetInt32();
            var (x, y) = parent < 0 ? (0, 0) : places[parent];
            places.Add((x + part.GetProperty("x").GetDouble(), y + part.GetProperty("y").GetDouble()));
        }

        foreach (var (part, place) in figure.GetProperty("parts").EnumerateArray().Zip(places).OrderBy(p => p.First.GetProperty("order").GetInt32()))
        {
            Put(together, sprites.GetProperty(part.GetProperty("sprite").GetString()!["boat/".Length..]), place.X, place.Y);
        }

        int different = Enumerable.Range(0, whole.Length).Count(i => Math.Abs(whole[i] - together[i]) > 6);
        Assert.True(different < whole.Length / 1000, $"{different} of {whole.Length} values differ");
        Assert.Contains(whole, value => value != 0);

        // Lays a sprite with its pivot at a place in world units from the middle.
        void Put(byte[] picture, JsonElement sprite, double x, double y)
        {
            double[] rect = Numbers(sprite, "rect"), size = Numbers(sprite, "size"), trim = Numbers(sprite, "trim"), pivot = Numbers(sprite, "pivot");
            double scale = sprite.GetProperty("scale").GetDouble();
            int left = (int)Math.Round((Side / 2) + (((x * 100) + trim[0] - (pivot[0] * size[0])) * scale));
            int top = (int)Math.Round((Side / 2) + (((-y * 100) + trim[1] - ((1 - pivot[1]) * size[1])) * scale));
            for (int row = 0; row < rect[3]; row++)
            {
                for (int column = 0; column < rect[2]; column++)
                {
                    int from = ((((int)rect[1] + row) * width) + (int)rect[0] + column) * 4, to = (((top + row) * Side) + left + column) * 4;
                    if (left + column is >= 0 and < Side && top + row is >= 0 and < Side)
                    {
                        for (int i = 0; i < 4; i++)
                        {
                            picture[to + i] = (byte)Math.Min(255, page[from + i] + (picture[to + i] * (255 - page[from + 3]) / 255));
                        }
                    }
                }
            }
        }
    }

    [Theory]
    [InlineData("<path d='M0,0H9'", "line ")]
    [InlineData("<use href='gone.svg'/>", "gone.svg")]
    [InlineData("<g id='a'/><g id='a'/>", "\"a\" exists already")]
    [InlineData("<g data-sprite='Big One'><path d='M0,0H9V9Z'/></g>", "lower-case")]
    [InlineData("<g data-sprite='star'><path d='M0,0H9V9Z' opacity='0'/></g>", "nothing of it can be seen")]
    [InlineData("<g data-sprite='star' data-pivot='4'><path d='M0,0H9V9Z'/></g>", "data-pivot needs 2 numbers")]
    public void AMistakeInADrawingNamesTheFileAndWhatIsWrong(string content, string says)
    {
        Draw("things/lamp.svg", $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 20 20'>{content}</svg>");
        var mistake = Record.Exception(Build);
        string message = Assert.IsType<ContentException>(mistake is AggregateException all ? all.Flatten().InnerException : mistake).Message;
        Assert.Contains("lamp.svg", message);
        Assert.Contains(says, message);
    }

    [Fact]
    public void SpritesNeverTouchOnAPage()
    {
        var chance = new Random(11);
        (int Width, int Height)[] sizes = [.. Enumerable.Range(0, 300).Select(_ => (2 * chance.Next(1, 300), 2 * chance.Next(1, 200))), (Atlas.LargestSprite, 40)];
        var (places, pages) = Atlas.Pack(sizes);
        foreach (int page in Enumerable.Range(0, pages.Count))
        {
            bool[] taken = new bool[pages[page].Width * pages[page].Height];
            foreach (var (place, size) in places.Zip(sizes).Where(p => p.First.Page == page))
            {
                for (int y = place.Y - Atlas.Border; y < place.Y + size.Height + Atlas.Border; y++)
                {
                    Span<bool> row = taken.AsSpan((y * pages[page].Width) + place.X - Atlas.Border, size.Width + (2 * Atlas.Border));
                    Assert.False(row.Contains(true));
                    row.Fill(true);
                }
            }
        }
    }

    private void Draw(string path, string svg)
    {
        string file = Path.Combine(root, "content", "art", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, svg);
    }

    private string Build()
    {
        string output = Path.Combine(root, "out");
        foreach (var item in ArtPlan.Items(Path.Combine(root, "content")))
        {
            item.Outputs.ToList().ForEach(o => Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(output, o))!));
            item.Build(output);
        }

        return Path.Combine(output, "art");
    }

    private static JsonElement Read(string file) => JsonDocument.Parse(File.ReadAllText(file)).RootElement;

    private static double[] Numbers(JsonElement element, string name) => [.. element.GetProperty(name).EnumerateArray().Select(n => n.GetDouble())];

    private static byte[] ReadPage(string file, out int width)
    {
        byte[] bytes = File.ReadAllBytes(file);
        width = BitConverter.ToInt32(bytes, 4);
        byte[] pixels = new byte[width * BitConverter.ToInt32(bytes, 8) * 4];
        using var body = new ZLibStream(new MemoryStream(bytes, 12, bytes.Length - 12), CompressionMode.Decompress);
        body.ReadExactly(pixels);
        return pixels;
    }
}
