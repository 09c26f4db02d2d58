import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { quoteTemplates } from '@/data/records/quoteTemplates'
import { toastStore } from '@/shared/services/showToast'
import { TemplatesCard } from './TemplatesCard'

it('brings a deleted template back with its lines', () => {
  addRecord(quoteTemplates, { name: 'Three days', contents: { lineItems: [{ id: 'a' }, { id: 'b' }] } })
  render(<TemplatesCard />)
  for (const name of ['Delete template', 'Delete?']) fireEvent.click(screen.getByRole('button', { name }))
  expect(screen.queryByText('Three days')).toBeNull()
  act(() => toastStore.getState()[0]?.action?.onClick())
  expect(screen.getByText('Three days')).toBeVisible()
  expect(screen.getByText('2 lines')).toBeVisible()
})
