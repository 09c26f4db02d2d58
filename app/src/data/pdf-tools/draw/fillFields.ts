/*
 * Writes values into form fields found by name, then lets drawFields draw the named ones. The kind
 * of field decides how a value is stored.
 */
import {
  PDFCheckBox,
  type PDFDocument,
  PDFDropdown,
  PDFHexString,
  PDFName,
  PDFOptionList,
  PDFRadioGroup,
  PDFTextField,
} from '@cantoo/pdf-lib'
import { fitField } from '../fitField'
import { drawFields } from './drawFields'

/** What somebody has filled in: the text, or what is chosen, by its name within the file. */
export interface FilledField {
  name: string
  values: readonly string[]
}

export async function fillFields(document: PDFDocument, filled: readonly FilledField[]): Promise<void> {
  const form = document.getForm()
  for (const { name, values } of filled) {
    // A name that the form lacks matches no branch below and is passed over.
    const field = form.getFieldMaybe(name)
    // Texts, check boxes and radio groups take only the first value; for the latter two, none
    // means "Off".
    const [first = ''] = values
    if (field instanceof PDFTextField) {
      if (field.isRichFormatted()) field.disableRichFormatting()
      // setText throws for text beyond the field's maximum length, so fitField gets that limit
      // first.
      field.setText(fitField(first, field.getMaxLength()))
    } else if (field instanceof PDFCheckBox || field instanceof PDFRadioGroup)
      field.acroField.setValue(PDFName.of(first || 'Off'))
    else if (field instanceof PDFDropdown || field instanceof PDFOptionList)
      field.acroField.setValues(values.map((value) => PDFHexString.fromText(value)))
  }
  // Runs after the loop, when all values are set.
  await drawFields(document, new Set(filled.map(({ name }) => name)))
}
