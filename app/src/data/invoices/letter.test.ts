/*
 * Checks when a mail uses the texts of the business and when it falls back on the standard
 * wording, for an invoice and for its cancellation.
 */
import { expect, test } from 'vitest'
import { buildInvoiceLetter } from './letter'

const variables = { invoiceNumber: 'RE-7', total: '119,00 €', senderName: 'Mika' }

test('A mail uses the own words of the business, but not those that lead to the lines of the paper', () => {
  const texts = { subject: 'Ihre Rechnung RE-7', intro: 'Wir berechnen:', dueDateSentence: 'Bis Freitag.' }
  expect(buildInvoiceLetter({ id: 'a' }, texts, variables, 'de')).toEqual({
    subject: 'Ihre Rechnung RE-7',
    text: 'Guten Tag,\n\nanbei erhalten Sie die Rechnung RE-7 über 119,00 €.\n\nBis Freitag.\n\nMit freundlichen Grüßen\nMika',
  })
})

test('A cancellation asks nobody to pay', () => {
  const texts = { subject: 'Invoice RE-7', intro: 'Thank you.', dueDateSentence: 'Please pay.' }
  const { subject, text } = buildInvoiceLetter({ id: 'a', isStorno: true }, texts, variables, 'en')
  expect(subject).toBe('Cancellation RE-7')
  // The given subject, intro and due date sentence must all be dropped, as each was written for a
  // bill.
  expect(text).not.toMatch(/pay|Thank/)
})
