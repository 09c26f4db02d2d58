import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { getRecords, loadRecords } from '@/core/records'
import { products } from '@/data/records/products'
import { ProductForm } from './ProductForm'

it('begins with the unit that the name says, and keeps one that somebody chose', async () => {
  await loadRecords(products)
  const { keyboard, click } = userEvent.setup()
  const add = async (name: string, unit?: string) => {
    const { unmount } = render(<ProductForm product={{}} onNew={() => {}} onClose={() => {}} />)
    if (unit) {
      await click(screen.getByLabelText('Unit'))
      await click(screen.getByRole('option', { name: unit }))
    }
    await click(screen.getByLabelText('Name in German'))
    await keyboard(`${name}{Enter}`)
    unmount()
  }
  await add('Tagessatz')
  await add('Drehtag', 'flat')
  await add('Festplatte')
  expect(getRecords(products).map(({ defaultUnit }) => defaultUnit)).toEqual(['day', 'flat', 'pcs'])
})
