import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createElement, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { translate as t } from '@/i18n'
import { ProviderQuantityStepper, SearchableProviderPanel } from './ProviderDropdownPanels'

it('counts whole units from one on, without touching the row beneath', async () => {
  const handleChange = vi.fn()
  const handleRow = vi.fn()
  const stepper = <ProviderQuantityStepper value="x" onChange={handleChange} t={t} />
  render(createElement('div', { onClick: handleRow }, stepper))
  const user = userEvent.setup()
  expect(screen.getByRole('button', { name: 'Decrease quantity' })).toBeDisabled()
  await user.click(screen.getByRole('button', { name: 'Increase quantity' }))
  const field = screen.getByRole('spinbutton', { name: 'Quantity' })
  await user.clear(field)
  await user.type(field, '2.7')
  expect(handleChange.mock.calls.map(([quantity]) => quantity)).toContain(2)
  expect(handleChange).not.toHaveBeenCalledWith(0)
  expect(handleRow).not.toHaveBeenCalled()
})

function Share() {
  const [share, setShare] = useState(2)
  return <ProviderQuantityStepper value={share} onChange={setShare} t={t} />
}

it('keeps what a provider brings when somebody scans a bar code into it', async () => {
  render(<Share />)
  const field = screen.getByRole('spinbutton', { name: 'Quantity' })
  const user = userEvent.setup()
  await user.type(field, '4012345678901', { initialSelectionStart: 0, initialSelectionEnd: 1 })
  await user.tab()
  expect(field).toHaveValue(2)
})

const houses = [
  { id: '1', name: 'Kranich Verleih' },
  { id: '2', name: 'Halde Optik' },
]

function Panel({ onSelect }: { onSelect: (house: { id: string }) => void }) {
  const [query, setQuery] = useState('')
  return (
    <SearchableProviderPanel
      t={t}
      items={houses}
      title="Rental"
      placeholder="Search"
      searchQuery={query}
      setSearchQuery={setQuery}
      handleBackToMain={() => {}}
      onSelect={onSelect}
    />
  )
}

it('narrows the providers while somebody types', async () => {
  const handleSelect = vi.fn()
  render(<Panel onSelect={handleSelect} />)
  const user = userEvent.setup()
  const field = screen.getByRole('textbox', { name: 'Search' })
  expect(field).toHaveFocus()
  await user.type(field, 'zzzz')
  expect(screen.getByText('No results found')).toBeVisible()
  await user.clear(field)
  await user.type(field, 'halde')
  expect(screen.queryByText('Kranich Verleih')).toBeNull()
  await user.click(screen.getByText('Halde Optik'))
  await user.type(field, '{Enter}')
  expect(handleSelect.mock.calls).toEqual([[houses[1]], [houses[1]]])
})
