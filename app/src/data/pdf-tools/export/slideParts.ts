/*
 * Writes the XML of a presentation in which each slide is one picture. slideParts gives the shared
 * parts: content types, presentation, one master, one blank layout, the theme and the relations
 * between them. slideXml gives a single slide and its relations. The two depend on the same names,
 * so the slides have to be stored as ppt/slides/slide1.xml and onwards, and the pictures in
 * ppt/media. Sizes and places go into the XML unchanged and must already be whole EMU, of which
 * 12,700 make a point.
 */
import type { Size } from '../pdfium/openPdfium'

const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n'
const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'
const packages = 'http://schemas.openxmlformats.org/package/2006'
const spaces = `xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:r="${office}" xmlns:p="http://schemas.openxmlformats.org/presentationml/2006/main"`
const contentType = 'application/vnd.openxmlformats-officedocument'

/**
 * Ids follow the order of the list: the first target is rId1, the second rId2. The XML elsewhere
 * names these ids outright, so changing the order of a list breaks its references. Targets are
 * relative to the folder of the part that owns the relations, hence the "../" in some.
 */
const relations = (targets: readonly (readonly [kind: string, target: string])[]) =>
  `${head}<Relationships xmlns="${packages}/relationships">${targets
    .map(
      ([kind, target], index) =>
        `<Relationship Id="rId${index + 1}" Type="${office}/${kind}" Target="${target}"/>`,
    )
    .join('')}</Relationships>`

/**
 * Counts from 1, as the slides' file names do: 3 gives 1, 2, 3.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

/** Shapes on a slide, a layout or the master. */
const tree = (shapes = '') =>
  `<p:cSld><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${shapes}</p:spTree></p:cSld>`

const color = (name: string, value: string) => `<a:${name}><a:srgbClr val="${value}"/></a:${name}>`
const font = (name: string) =>
  `<a:${name}><a:latin typeface="Arial"/><a:ea typeface=""/><a:cs typeface=""/></a:${name}>`
/**
 * phClr stands for the colour of whatever shape uses the style.
 */
const fill = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>'
/**
 * 9525 EMU are three quarters of a point.
 */
const line = `<a:ln w="9525">${fill}</a:ln>`
const effect = '<a:effectStyle><a:effectLst/></a:effectStyle>'
/** Programs refuse a package without one, and one with fewer than three styles of each kind. */
const theme = `${head}<a:theme xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" name="Pages"><a:themeElements><a:clrScheme name="Pages">${[
  ['dk1', '000000'],
  ['lt1', 'FFFFFF'],
  ['dk2', '1F2937'],
  ['lt2', 'F3F4F6'],
  ['accent1', '2563EB'],
  ['accent2', 'DC2626'],
  ['accent3', '16A34A'],
  ['accent4', 'CA8A04'],
  ['accent5', '9333EA'],
  ['accent6', '0891B2'],
  ['hlink', '2563EB'],
  ['folHlink', '9333EA'],
]
  .map(([name = '', value = '']) => color(name, value))
  .join(
    '',
  )}</a:clrScheme><a:fontScheme name="Pages">${font('majorFont')}${font('minorFont')}</a:fontScheme><a:fmtScheme name="Pages"><a:fillStyleLst>${fill.repeat(3)}</a:fillStyleLst><a:lnStyleLst>${line.repeat(3)}</a:lnStyleLst><a:effectStyleLst>${effect.repeat(3)}</a:effectStyleLst><a:bgFillStyleLst>${fill.repeat(3)}</a:bgFillStyleLst></a:fmtScheme></a:themeElements></a:theme>`

/**
 * Ties the names that slides use for colours to those of the theme: backgrounds to the light ones,
 * text to the dark ones. The master must have it; the layout and the slides take it over with
 * masterClrMapping.
 */
const colorMap =
  '<p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"/>'

/** All of a presentation's package but the slides themselves, by the names of its parts. */
export function slideParts(count: number, { width, height }: Size): [name: string, xml: string][] {
  // The name is the path below ppt without its ending, and has to match the part's name in the
  // package exactly.
  const override = (name: string, kind: string) =>
    `<Override PartName="/ppt/${name}.xml" ContentType="${contentType}.${kind}+xml"/>`
  // Every part needs a content type. Relations and pictures get theirs by file ending, so a
  // picture that ends in anything but jpg or png would have none. The XML parts are listed one by
  // one, since "xml" alone doesn't tell a slide from a theme.
  const types = [
    '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>',
    '<Default Extension="jpg" ContentType="image/jpeg"/><Default Extension="png" ContentType="image/png"/>',
    override('presentation', 'presentationml.presentation.main'),
    override('slideMasters/slideMaster1', 'presentationml.slideMaster'),
    override('slideLayouts/slideLayout1', 'presentationml.slideLayout'),
    override('theme/theme1', 'theme'),
    ...numbers(count).map((number) => override(`slides/slide${number}`, 'presentationml.slide')),
  ].join('')
  // The master has the first relation; slides count on from there.
  const slides = numbers(count)
    .map((number) => `<p:sldId id="${255 + number}" r:id="rId${number + 1}"/>`)
    .join('')
  // The relations form a chain: the package leads to the presentation, that to the master and the
  // slides, and the master to its layout and the theme. The layout points back to its master. The
  // ids of master and layout share one range that starts at 2147483648 and must differ from each
  // other, which is why the layout's is one higher.
  return [
    ['[Content_Types].xml', `${head}<Types xmlns="${packages}/content-types">${types}</Types>`],
    ['_rels/.rels', relations([['officeDocument', 'ppt/presentation.xml']])],
    [
      'ppt/presentation.xml',
      `${head}<p:presentation ${spaces}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="rId1"/></p:sldMasterIdLst><p:sldIdLst>${slides}</p:sldIdLst><p:sldSz cx="${width}" cy="${height}"/><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
    ],
    [
      'ppt/_rels/presentation.xml.rels',
      relations([
        ['slideMaster', 'slideMasters/slideMaster1.xml'],
        ...numbers(count).map((number) => ['slide', `slides/slide${number}.xml`] as const),
      ]),
    ],
    [
      'ppt/slideMasters/slideMaster1.xml',
      `${head}<p:sldMaster ${spaces}>${tree()}${colorMap}<p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="rId1"/></p:sldLayoutIdLst></p:sldMaster>`,
    ],
    [
      'ppt/slideMasters/_rels/slideMaster1.xml.rels',
      relations([
        ['slideLayout', '../slideLayouts/slideLayout1.xml'],
        ['theme', '../theme/theme1.xml'],
      ]),
    ],
    [
      'ppt/slideLayouts/slideLayout1.xml',
      `${head}<p:sldLayout ${spaces} type="blank">${tree()}<p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sldLayout>`,
    ],
    [
      'ppt/slideLayouts/_rels/slideLayout1.xml.rels',
      relations([['slideMaster', '../slideMasters/slideMaster1.xml']]),
    ],
    ['ppt/theme/theme1.xml', theme],
  ]
}

/** A slide that is a picture. */
export function slideXml(number: number, media: string, place: Size & { x: number; y: number }) {
  // rId2 is the picture because it comes second in the relations below, after the layout. The
  // shape's id is 2 because the tree around it already has 1. The picture is stretched to fill its
  // frame, so the place must have the picture's own proportions or it looks distorted.
  const picture = `<p:pic><p:nvPicPr><p:cNvPr id="2" name="${number}"/><p:cNvPicPr><a:picLocks noChangeAspect="1"/></p:cNvPicPr><p:nvPr/></p:nvPicPr><p:blipFill><a:blip r:embed="rId2"/><a:stretch><a:fillRect/></a:stretch></p:blipFill><p:spPr><a:xfrm><a:off x="${place.x}" y="${place.y}"/><a:ext cx="${place.width}" cy="${place.height}"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr></p:pic>`
  return {
    xml: `${head}<p:sld ${spaces}>${tree(picture)}<p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sld>`,
    relations: relations([
      ['slideLayout', '../slideLayouts/slideLayout1.xml'],
      ['image', `../media/${media}`],
    ]),
  }
}
