/*
 * Turns descriptions of placed fields into form fields of a PDF. It first sees to it that the
 * form's default resources hold a font named Helv, then gives each field a free name, maps its
 * place from the upright page to the page's own coordinates, and draws it. The names taken so far
 * are shared by all fields of a call.
 */
import { PDFDict, type PDFDocument, PDFName, PDFString, StandardFonts } from '@cantoo/pdf-lib'
import { SLATE_400 } from '@/shared/utils/pdfColors'
import { colorOf } from './embedContent'
import type { Placed } from './marks'
import { turnOf, uprightMatrix, uprightSize } from './uprightPage'

/** A field that somebody has put onto a page. */
export interface NewField extends Placed {
  type: 'text' | 'checkbox' | 'textarea'
  name: string
}

const name = PDFName.of

/** Makes fields for others to fill in, upright also on turned pages. */
export async function createFields(document: PDFDocument, fields: readonly NewField[]): Promise<void> {
  const form = document.getForm()
  const font = await document.embedFont(StandardFonts.Helvetica)
  const { dict } = form.acroForm
  const resources = dict.lookupMaybe(name('DR'), PDFDict) ?? document.context.obj({})
  const fonts = resources.lookupMaybe(name('Font'), PDFDict) ?? document.context.obj({})
  // The name by which all programs know it.
  if (!fonts.has(name('Helv'))) fonts.set(name('Helv'), font.ref)
  resources.set(name('Font'), fonts)
  dict.set(name('DR'), resources)

  const taken = new Set(form.getFields().map((field) => field.getName()))
  const nameFor = (wanted: string) => {
    // A dot would make it part of a group.
    const plain = wanted.trim().replaceAll('.', ' ') || 'field'
    let free = plain
    // Counting begins at 2: where Name is taken, the next ones become Name 2 and Name 3.
    for (let count = 2; taken.has(free); count++) free = `${plain} ${count}`
    taken.add(free)
    return free
  }
  for (const { type, name: wanted, page: number, x, y, width, height } of fields) {
    const page = document.getPages()[number - 1]
    if (!page) continue
    const field =
      type === 'checkbox' ? form.createCheckBox(nameFor(wanted)) : form.createTextField(nameFor(wanted))
    if (type === 'textarea' && 'enableMultiline' in field) field.enableMultiline()
    const [a, b, c, d, e, f] = uprightMatrix(page)
    // y counts from the top, PDF from the bottom: on a page that is 400 high, y 40 and height 20
    // give 340.
    const bottom = uprightSize(page).height - y - height
    const corner = (left: number, up: number) => [a * left + c * up + e, b * left + d * up + f] as const
    const [x1, y1] = corner(x, bottom)
    const [x2, y2] = corner(x + width, bottom + height)
    // On turned pages the mapped corners change sides, so the smaller values are the origin; at 90
    // degrees, 120 by 20 becomes 20 by 120.
    const place = {
      x: Math.min(x1, x2),
      y: Math.min(y1, y2),
      width: Math.abs(x2 - x1),
      height: Math.abs(y2 - y1),
    }
    field.addToPage(page, { ...place, borderColor: colorOf(SLATE_400), borderWidth: 0.75, font })
    for (const widget of field.acroField.getWidgets()) {
      widget.setRectangle(place)
      widget.getOrCreateAppearanceCharacteristics().setRotation(turnOf(page))
      // Size 0 means automatic in PDF, so that text typed later finds its own size.
      if (type !== 'checkbox') widget.dict.set(name('DA'), PDFString.of('/Helv 0 Tf 0 g'))
    }
    if ('getText' in field) field.defaultUpdateAppearances(font)
    else field.defaultUpdateAppearances()
    // Drawing has noted the size that suits an empty field.
    if (type !== 'checkbox') {
      for (const { dict: widget } of field.acroField.getWidgets())
        widget.set(name('DA'), PDFString.of('/Helv 0 Tf 0 g'))
    }
  }
}
