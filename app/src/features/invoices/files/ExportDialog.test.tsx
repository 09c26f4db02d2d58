/*
 * Renders the dialog with three sent invoices and expects the notice to count one without a PDF,
 * then to vanish once CSV is chosen, since a table carries no papers.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { ExportDialog } from './ExportDialog'

it('says which invoices have no paper in the file', () => {
  // The three differ just in where they come from and whether they name a PDF; 'xml' is imported
  // and names none.
  const invoices: Invoice[] = [
    { id: 'own', status: 'sent' },
    { id: 'xml', status: 'sent', importedFrom: 'einvoice' },
    { id: 'pdf', status: 'sent', importedFrom: 'einvoice', pdfFileId: '{OPFS}:invoices/pdf.pdf' },
  ]
  render(<ExportDialog invoices={invoices} onClose={() => {}} />)
  expect(screen.getByText(/^1 imported invoice came without a PDF/)).toBeTruthy()
  fireEvent.click(screen.getByText('CSV'))
  expect(screen.queryByText(/without a PDF/)).toBeNull()
})
