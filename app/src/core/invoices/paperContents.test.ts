/*
 * Fills the payment terms slot of a template through invoiceTexts and checks the wording for each
 * preset and customer language.
 */
import { expect, it } from 'vitest'
import { invoiceTemplates } from '@/data/records/invoiceTemplates'
import { addRecord } from '../records'
import { invoiceTexts } from '.'

it.each([
  ['net14', 'de', '14 Tage'],
  ['net30', 'en', '30 days'],
  ['due_on_receipt', 'de', 'sofort'],
  ['custom', 'en', 'by 5 March 2026'],
] as const)('tells customers of %s in their language: %s', (paymentTermsPreset, customerLanguage, words) => {
  // Both languages hold the bare placeholder, so the expected words come from the variable alone.
  const text = { de: '{{paymentTermsLabel}}', en: '{{paymentTermsLabel}}' }
  addRecord(invoiceTemplates, { name: 'Own', isDefault: true, slots: { paymentTerms: text } })
  // Only 'custom' puts dueDate into the words; the other presets ignore it.
  const invoice = {
    id: 'i',
    paymentTermsPreset,
    dueDate: '2026-03-05',
    customerSnapshot: { customerLanguage },
  }
  expect(invoiceTexts(invoice).paymentTerms).toBe(words)
})
