/*
 * Checks in the rendered form that the VAT first follows the business's country and drops to 0%
 * with a foreign currency.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { updateSingle } from '@/core/records'
import { preferences } from '@/data/records/preferences'
import { RecurringExpenseForm } from './RecurringExpenseForm'

it('offers the VAT of the business’s country, and none where the bill is in another currency', async () => {
  // Stored before rendering, because the form works out its first VAT rate from the country.
  updateSingle(preferences, { impressum: { countryCode: 'AT' } } as never)
  const { click } = userEvent.setup()
  render(<RecurringExpenseForm schedule={{}} onClose={() => {}} />)
  const vat = screen.getByLabelText('VAT')
  expect(vat).toHaveTextContent('20%')
  await click(screen.getByLabelText('Currency'))
  await click(screen.getByText('USD'))
  expect(vat).toHaveTextContent('0%')
  // "20%" contains "0%", so the line above would pass without any change; this one proves that the
  // rate is another.
  expect(vat).not.toHaveTextContent('20%')
})
