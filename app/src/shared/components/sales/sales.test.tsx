/*
 * Drives the line table, the notes field and the product search as somebody would, by keys and
 * clicks, and checks the lines that come out. Most of this goes through `Paper`, a small owner of
 * lines that hands its state setter to the table as `onEdit` and shows the total. Each render
 * copies that state to the shared `lines`, which the tests and `names` read afterwards. A test
 * must therefore render `Paper` before it looks at `lines`.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ComponentProps, useState } from 'react'
import { expect, it } from 'vitest'
import { addCompany, beginCompanies, getCompanies } from '@/core/companies'
import { addRecord } from '@/core/records'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { products } from '@/data/records/products'
import { editLine, LineTable, NotesField, useInvoiceTotals, useProductSearch } from '.'

const sourced: InvoiceLineItem = {
  id: 'a',
  description: 'Day',
  quantity: 2,
  unit: 'day',
  unitPrice: 480,
  taxRate: 19,
  sourceRef: { kind: 'timesheet', id: 't' },
}
/**
 * The lines as of the last render of `Paper`. Nothing resets them between tests; the first render
 * of the next `Paper` overwrites them.
 */
let lines: readonly InvoiceLineItem[] = []

interface DomWindow extends Window {
  happyDOM: { setViewport(size: { width: number; height: number }): void }
}

function Paper({
  isClosed = false,
  suggest,
}: {
  isClosed?: boolean
  suggest?: ComponentProps<typeof LineTable>['suggest']
}) {
  // Starts with a line that has neither `position` nor `lineNet`. The position 1 expected below
  // thus comes from the first edit, which numbers the lines.
  const [lineItems, setLines] = useState<readonly InvoiceLineItem[]>([sourced])
  const totals = useInvoiceTotals({ lineItems })
  lines = lineItems
  return (
    <>
      <output>{totals?.total}</output>
      <LineTable
        lines={lineItems}
        onEdit={isClosed ? undefined : setLines}
        currency="EUR"
        suggest={suggest}
      />
    </>
  )
}
const names = () => lines.map(({ description }) => description).join()

it('takes lines by keyboard alone, and shows their total while somebody types', async () => {
  const { keyboard, click } = userEvent.setup()
  render(<Paper />)
  await click(screen.getByPlaceholderText('Type a line'))
  // Enter leads from the name to the quantity and on to the price. The line isn't added yet, but
  // its figures count already.
  await keyboard('Kit{Enter}3{Enter}0.305')
  // 2 × 480 is 960, and 3 × 0.305 is 0.915, rounded to 0.92. On 960.92 the tax is 182.57, which
  // makes 1143.49.
  expect(screen.getByRole('status').textContent).toBe('1143.49') // 960 and 0.92 net
  // The first Enter adds the kit and leaves the field ready for the next name. The van passes
  // quantity and price by Enter alone and so keeps the quantity 1.
  await keyboard('{Enter}Van{Enter}{Enter}{Enter}')
  expect(lines).toMatchObject([
    { description: 'Day', position: 1 },
    { description: 'Kit', quantity: 3, unitPrice: 0.305, lineNet: 0.92, position: 2 },
    { description: 'Van', quantity: 1 },
  ])

  // The first arrow goes from the empty field up to the last line, the van. With Alt held, the
  // arrow moves the line itself, so the van changes places with the kit.
  await keyboard('{ArrowUp}{Alt>}{ArrowUp}{/Alt}')
  expect(names()).toBe('Day,Van,Kit')
  await keyboard('{Delete}')
  expect(names()).toBe('Day,Kit')
  // Escape drops what was typed, so the names stay as they were.
  await keyboard('{ArrowUp}{Enter}s off{Escape}')
  expect(names()).toBe('Day,Kit')
  await keyboard('{Escape}{ArrowDown}{Delete}')
  expect(names()).toBe('Day')
})

it('keeps a line that was typed and never added, whichever way somebody goes on', async () => {
  const { keyboard, click } = userEvent.setup()
  const seen: string[] = []
  render(
    <>
      <Paper />
      <button type="button" onClick={() => seen.push(names())}>
        Finalize
      </button>
    </>,
  )
  const field = screen.getByPlaceholderText('Type a line')
  await click(field)
  await keyboard('Crane hours')
  await click(screen.getByText('Finalize'))
  // The button notes the names while its click is handled. The typed line must be in `lines` by
  // then; adding it a moment later would finalize a paper without it.
  expect(seen).toEqual(['Day,Crane hours'])
  expect(lines[1]).toMatchObject({ unit: 'hour', quantity: 1 })
  expect(field).toHaveValue('')
  await click(field)
  await keyboard('Van{Tab}{Tab}')
  expect(names()).toBe('Day,Crane hours,Van')
})

it('takes the unit that the name of a new line says, until somebody chooses one', async () => {
  const { keyboard, click } = userEvent.setup()
  render(<Paper />)
  await click(screen.getByPlaceholderText('Type a line'))
  await keyboard('Travel')
  await click(screen.getByRole('button', { name: 'Add' }))
  // "Travel" names no unit, so the line has the usual one until its name says more.
  expect(lines[1]).toMatchObject({ unit: 'pcs' })
  await click(screen.getByLabelText('Description'))
  await keyboard(' hours')
  expect(lines[1]).toMatchObject({ description: 'Travel hours', unit: 'hour' })
  // From here on the unit is somebody's choice: "two days" in the name no longer changes it.
  await click(screen.getByLabelText('Unit'))
  await click(screen.getByRole('option', { name: 'flat' }))
  await click(screen.getByLabelText('Description'))
  await keyboard(', two days')
  expect(lines[1]).toMatchObject({ description: 'Travel hours, two days', unit: 'flat' })
})

it.each(['text', 'quantity', 'price'] as const)(
  'leads to the %s that a line lacks, also when the line is open already',
  async (field) => {
    const { container } = render(<Paper />)
    const label = { text: 'Description', quantity: 'Quantity', price: 'Net price €' }[field]
    // The first round finds the line closed, the second finds it open from the first.
    for (const _ of ['closed', 'open']) {
      act(() => editLine(container, sourced.id, field))
      await waitFor(() => expect(screen.getByLabelText(label)).toHaveFocus())
      // Takes the focus away again, or the second round would pass without `editLine` doing
      // anything.
      act(() => screen.getByPlaceholderText('Type a line').focus())
    }
  },
)

it('takes no more than all of a line off when a discount becomes a percentage', async () => {
  const { keyboard, click } = userEvent.setup()
  render(<Paper />)
  await click(screen.getByText('Day'))
  await click(screen.getByRole('radio', { name: '€' }))
  await click(screen.getByLabelText('Discount'))
  await keyboard('150{Tab}')
  expect(lines[0]).toMatchObject({ lineDiscountType: 'absolute', lineDiscountValue: 150 })
  // 150 € fits into a line of 960 €, but 150 % would take off more than the line is worth, so the
  // value drops to 100.
  await click(screen.getByRole('radio', { name: '%' }))
  expect(lines[0]).toMatchObject({ lineDiscountType: 'percent', lineDiscountValue: 100 })
})

it('shows with one sign what a cancelled line had taken off', () => {
  // A cancelled line carries its price and its discount negated. Putting another minus before the
  // stored −10 would show two signs.
  const discount = { lineDiscountType: 'absolute', lineDiscountValue: -10 } as const
  render(<LineTable lines={[{ ...sourced, unitPrice: -480, ...discount }]} currency="EUR" />)
  expect(screen.getByText('−10')).toBeTruthy()
})

it('offers products on a phone, too, leads on by Enter, and keeps no line of which nothing was said', async () => {
  // The size is kept and put back at the end, as the tests of this file share one window.
  const { happyDOM, innerWidth: width, innerHeight: height } = window as unknown as DomWindow
  happyDOM.setViewport({ width: 390, height: 844 })
  const makeLine = () => ({ ...sourced, description: 'Camera kit', unitPrice: 90 })
  const suggest = (text: string) =>
    'camera kit'.includes(text) ? [{ id: 'p', name: 'Camera kit', makeLine }] : []
  const { click, keyboard } = userEvent.setup()
  render(<Paper suggest={suggest} />)
  await click(screen.getByRole('button', { name: 'Add' }))
  // Here the button adds an empty line at once and opens it, unlike the typed field of the wide
  // table. Closing it with nothing said takes it out again.
  expect(lines).toHaveLength(2)
  await click(screen.getByRole('button', { name: 'Close' }))
  expect(lines).toHaveLength(1)
  await click(screen.getByRole('button', { name: 'Add' }))
  await keyboard('kit')
  await click(screen.getByRole('button', { name: 'Camera kit' }))
  // The quantity 2 comes from `sourced`, so 2 × 90 gives 180.
  expect(lines[1]).toMatchObject({ description: 'Camera kit', unitPrice: 90, lineNet: 180 })
  // `makeLine` copies the id of `sourced`, too. The table has to give a new one, or edits by id
  // would hit both lines.
  expect(lines[1]?.id).not.toBe(sourced.id)
  await click(screen.getByRole('button', { name: 'Close' }))

  await click(screen.getByRole('button', { name: 'Add' }))
  await keyboard('Van{Enter}3')
  await click(screen.getByLabelText('Description'))
  // In the description of an open line Enter breaks the text, whereas in a new name it led on to
  // the quantity.
  await keyboard('{Enter}with driver')
  expect(lines[2]).toMatchObject({ description: 'Van\nwith driver', quantity: 3 })
  happyDOM.setViewport({ width, height })
})

it('shows with tax what the paper says of a line with a part of a cent', () => {
  // The net is rounded first: 2,512.61 and 477.40 of tax make 2,990.01. Rounding only the final
  // sum would give 2,990.00.
  const session = { id: 's', description: 'Portraits', quantity: 1, unitPrice: 2512.605, taxRate: 19 }
  render(<LineTable lines={[session]} currency="EUR" display="brutto" />)
  expect(screen.getByText('2,990.01')).toBeTruthy() // 2,512.61 and 477.40
})

it('offers no way to change a closed paper', () => {
  render(<Paper isClosed />)
  expect(screen.queryAllByRole('button')).toEqual([])
  expect(screen.getByText('960.00')).toBeTruthy()
})

it('cuts notes that are too long', async () => {
  let notes = ''
  render(<NotesField value="" onChange={(text) => (notes = text)} />)
  await userEvent.click(screen.getByLabelText('Internal notes'))
  await userEvent.paste('x'.repeat(5000))
  expect(notes).toHaveLength(4000)
})

it('offers the products of the company that writes a paper, whichever books are open', async () => {
  // Added without a `companyId`, this product counts as one of the default company: it is offered
  // when a paper names no company and when it names that one.
  addRecord(products, { nameDe: 'Kamera', defaultTaxRate: 19 })
  await beginCompanies()
  const small = addCompany({ name: 'Nord Verleih', numbering: {} })
  addRecord(products, { nameDe: 'Kamera Nord', defaultTaxRate: 0, companyId: small.id })
  const offered = (companyId?: string) =>
    renderHook(() => useProductSearch({ companyId }))
      .result.current('kamera')
      .map(({ name }) => name)
  expect(offered(small.id)).toEqual(['Kamera Nord'])
  expect(offered()).toEqual(['Kamera'])
  expect(offered(getCompanies().defaultCompanyId)).toEqual(['Kamera'])
})
