/// <summary>Places on a palette that designers note beside an object. Nothing reads them.</summary>
[NotSaved]
public class PaletteColorizerHelper : Behaviour
{
    public Index[] indexes = [];

    [Serializable, NotSaved]
    public class Index
    {
        public float percent;
    }
}
