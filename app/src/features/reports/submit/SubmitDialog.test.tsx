import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { buildUstvaFiling, type ElsterFile } from '@/data/accounting/tax'
import { syncEngineState } from '@/data/sync'
import { SubmitDialog } from './SubmitDialog'

vi.mock('@/data/elster/services/fileReturn', () => ({
  findLastFiling: async () => null,
  isFilingUnclear: () => false,
}))

async function send(build: (isCorrection: boolean) => ElsterFile, ticked: RegExp[] = []) {
  const subject = { filingType: 'UStVA', period: '2026-Q1' } as const
  render(
    <MemoryRouter>
      <SubmitDialog {...{ uid: 'ada', subject, title: 'Send', build, onClose: () => {} }} />
    </MemoryRouter>,
  )
  for (const name of [/pass the return on/, ...ticked])
    fireEvent.click(await screen.findByRole('checkbox', { name }))
  const certificate = new File(['x'], 'own.pfx')
  fireEvent.change(screen.getByLabelText('Choose certificate'), { target: { files: [certificate] } })
  fireEvent.change(screen.getByLabelText('PIN'), { target: { value: '1234' } })
  fireEvent.click(screen.getByRole('button', { name: 'Send to the tax office' }))
}

it('says in plain words that a return lacks the number of its tax office', async () => {
  const summary = { period: { year: 2026, quarter: 1 }, rows: [], total: 0 }
  await send(() => buildUstvaFiling({ profile: {}, summary } as never))
  expect(await screen.findByText(/the number of your tax office is missing/)).toBeDefined()
})

it('lets somebody correct a return that was filed elsewhere', async () => {
  const build = vi.fn(() => {
    throw new Error('Only the mark is of interest')
  })
  await send(build, [/corrects a return that was filed before/])
  await vi.waitFor(() => expect(build).toHaveBeenCalledWith(true))
})

it('says that receipts may be missing while records wait for the encryption password', async () => {
  syncEngineState.lockedCount = 1
  await send(() => {
    throw new Error('Only what stands above is of interest')
  })
  expect(screen.getByText(/Receipts may be among them/)).toBeVisible()
  syncEngineState.lockedCount = 0
})
