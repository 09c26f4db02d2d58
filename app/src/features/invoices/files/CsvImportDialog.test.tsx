import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { getLoaded, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { CsvImportDialog } from './CsvImportDialog'

it('says which invoices of a table are here already, as nothing else tells drafts apart', async () => {
  await loadRecords(invoices)
  const asked: boolean[] = []
  for (const rows of ['a,Fjordlys,2026-12-01', 'a,Fjordlys,2026-12-01\nb,Fjordlys,2026-12-02']) {
    const { unmount } = render(<CsvImportDialog onClose={() => {}} />)
    const [input] = document.querySelectorAll<HTMLInputElement>('input[type=file]')
    const table = new File([`tempId,customerName,invoiceDate\n${rows}`], 'open.csv', { type: 'text/csv' })
    await userEvent.upload(input as HTMLInputElement, table)
    const add = await screen.findByText(/^Add \d drafts?$/)
    asked.push(!!screen.queryByText(/^1 of them seems to be in your list already/))
    await userEvent.click(add)
    unmount()
  }
  expect(asked).toEqual([false, true])
  expect(getLoaded(invoices)).toHaveLength(3)
})
