import fontkit from '@cantoo/fontkit'
import {
  layoutMultilineText,
  PDFBool,
  type PDFDict,
  type PDFDocument,
  type PDFField,
  type PDFFont,
  PDFName,
  PDFOptionList,
  PDFString,
  PDFTextField,
  TextAlignment,
} from '@cantoo/pdf-lib'
import regular from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'

const name = PDFName.of

/** The size of text that may choose its own; it shrinks where there is more of it. */
const usualSize = 12

/** Letters that have places of their own would fill these wholly, and be cut off: their share of height and width. */
const shareOfPlace = { height: 0.8, width: 1.2 }

/** Of a long list only the start is seen, so its text shrinks no further than this share. */
const smallestListShare = 0.8

/**
 * The largest text that a field shows as a whole; undefined for a single line, which needs no limit. A field for several
 * lines that has no size of its own would make two words as large as itself. One that has, or a list, may lose its last
 * line: this font is taller than most.
 */
function findSize(
  field: PDFTextField | PDFOptionList,
  font: PDFFont,
  { width, height, given }: { width: number; height: number; given: number },
): number | undefined {
  const isList = field instanceof PDFOptionList
  if (!isList && field.isCombed()) {
    const place = width / (field.getMaxLength() || 1)
    return Math.min(given, height * shareOfPlace.height, place * shareOfPlace.width)
  }
  if (!isList && !field.isMultiline()) return undefined
  const { fontSize } = layoutMultilineText(isList ? field.getOptions().join('\n') : (field.getText() ?? ''), {
    alignment: isList ? TextAlignment.Left : field.getAlignment(),
    bounds: { x: 0, y: 0, width: width - 4, height: height - 4 },
    font,
  })
  return Math.min(given, isList ? Math.max(fontSize, given * smallestListShare) : fontSize)
}

function limitSize(field: PDFTextField | PDFOptionList, font: PDFFont, holders: readonly PDFDict[]): void {
  const [widget] = field.acroField.getWidgets()
  if (!widget) return
  const look = widget.getDefaultAppearance() ?? field.acroField.getDefaultAppearance() ?? ''
  const given = Number(/([\d.]+)\s+Tf/.exec(look)?.[1]) || usualSize
  const size = findSize(field, font, { ...widget.getRectangle(), given })
  if (size === undefined) return
  const sized = /\bTf/.test(look) ? look.replace(/[\d.]+\s+Tf/, `${size} Tf`) : `/Helv ${size} Tf 0 g`
  for (const dict of holders) dict.set(name('DA'), PDFString.of(sized))
}

/** Draws a field anew; whoever goes on typing in it does so in the file's own font, which holds all letters. */
function drawField(field: PDFField, font: PDFFont): void {
  const holders = [field.acroField.dict, ...field.acroField.getWidgets().map(({ dict }) => dict)]
  const before = holders.map((dict) => dict.get(name('DA')))
  if (field instanceof PDFTextField || field instanceof PDFOptionList) limitSize(field, font, holders)
  field.defaultUpdateAppearances(font)
  for (const [index, dict] of holders.entries()) {
    const look = before[index]
    if (look) dict.set(name('DA'), look)
    else dict.delete(name('DA'))
  }
}

/** Draws fields that no program has drawn yet, and those of these names, in a font with the letters of all Europe. */
export async function drawFields(document: PDFDocument, changed?: ReadonlySet<string>): Promise<void> {
  const form = document.catalog.getAcroForm()
  if (!form) return
  const isOutdated = document.context.lookup(form.dict.get(name('NeedAppearances'))) === PDFBool.True
  form.dict.delete(name('NeedAppearances'))
  document.registerFontkit(fontkit)
  const font = await document.embedFont(regular, { subset: true })
  for (const field of document.getForm().getFields()) {
    const isTyped = 'getText' in field || 'getOptions' in field
    const isChanged = isTyped && (isOutdated || changed?.has(field.getName()))
    try {
      if (isChanged || field.needsAppearancesUpdate()) drawField(field, font)
    } catch {
      // A field that can't be drawn anew, as with rich text, stays as the file shows it.
    }
  }
}
