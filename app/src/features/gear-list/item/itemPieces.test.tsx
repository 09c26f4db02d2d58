/*
 * Checks the smaller pieces around the gear item dialog and the list's rows, mostly by rendering
 * each one alone with made-up rows. Callbacks are spies or do nothing, except in the renaming
 * test, where a small host stores each change so that the field sees its own edits. Dates are
 * expected through formatDate, so the checks do not depend on how a day is written.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { withItemField, withNameOf } from '@/data/projects'
import { translate as t } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'
import type { GearItem } from '@/types'
import { GearListContext } from '../gearListView'
import { ProviderLookContext } from '../providers/providerLook'
import { ComponentSubList } from '../rows/ComponentSubList'
import { TimeTrackingGearRow } from '../rows/TimeTrackingGearRow'
import { BulkEditSummary } from './BulkEditSummary'
import { EditItemProvidersList } from './EditItemProvidersList'
import { formatFieldValue } from './formatFieldValue'
import { ItemFacts } from './ItemFacts'
import { ItemName } from './ItemName'

/**
 * The name doubles as the id. Without a device the key is absent altogether, not set to undefined.
 */
const item = (name: string, device?: string): GearItem => ({
  id: name,
  name,
  quantity: 1,
  ...(device && { deviceLibraryItemId: device }),
})

it.each([
  [undefined, '—'],
  ['', '—'],
  [0, '0'],
  [false, 'false'],
  [['', {}], '—'],
  [[1, 'a', { label: 'x', name: 'y' }, null], '1, a, x'],
  [{ name: 'Crane' }, 'Crane'],
  [{}, undefined],
])('shows %j as %j', (value, text) => {
  expect(formatFieldValue(value)).toBe(text)
})

it('says what several rows have in common', () => {
  const { container, rerender } = render(<BulkEditSummary items={[item('Cable', 'd')]} t={t} />)
  // A single row has nothing to summarise, so nothing is drawn.
  expect(container).toBeEmptyDOMElement()
  // The names differ but the device is the same, which is enough to count as one kind.
  rerender(<BulkEditSummary items={[item('Cable', 'd'), item('Cables', 'd')]} t={t} />)
  expect(container).toHaveTextContent('Editing 2 items • Cable')
  // The other way round: equal names, but only one row has a device, so they count as mixed.
  rerender(<BulkEditSummary items={[item('Cable', 'd'), item('Cable')]} t={t} />)
  expect(container).toHaveTextContent('Mixed devices')
})

it('lists named parts in whole numbers', () => {
  // One case each: 2.9 is cut to 2, a quantity of 0 is shown as 1, and a part with a blank name is
  // left out.
  const components = [
    { id: '1', name: ' Whip ', quantity: 2.9 },
    { id: '2', name: 'Disc', quantity: 0 },
    { id: '3', name: ' ' },
  ]
  render(<ComponentSubList components={components} itemName="Follow focus" t={t} />)
  expect(screen.getByRole('list', { name: 'Components of Follow focus' })).toBeVisible()
  expect(screen.getAllByTestId('component-row').map((row) => row.textContent)).toEqual([
    '• Whip × 2',
    '• Disc × 1',
  ])
})

it('says in words what is wrong with own gear, as phones have no pointer to rest on its mark', () => {
  // There is no requestOf here, so the request button draws nothing and the empty view in the
  // context is enough.
  const look = { nameOf: () => 'Owned', colorOf: () => 1, newColorOf: () => '1', clashOf: () => 'Lost' }
  const nothing = () => {}
  render(
    <GearListContext value={{ view: {} } as never}>
      <ProviderLookContext value={look}>
        <EditItemProvidersList
          item={item('Zoom')}
          assignments={[{ id: 'own', type: 'owned_user' }]}
          onSetAssignmentQuantity={nothing}
          onRemoveAssignment={nothing}
          onReorderProviders={nothing}
          onLeave={nothing}
          t={t}
        />
      </ProviderLookContext>
    </GearListContext>,
  )
  expect(screen.getByText('Lost')).toBeVisible()
})

it('renames a tracked row where it comes from, and never to nothing', async () => {
  const handleRename = vi.fn()
  // The sync key differs from the row's id, so the last check shows which of the two a rename is
  // reported with.
  const row = { ...item('Monitor'), _ttSyncKey: 'gear:1', usageDates: ['2026-02-03'] }
  render(<TimeTrackingGearRow item={row} onRename={handleRename} t={t} />)
  const user = userEvent.setup()
  const field = screen.getByRole('textbox', { name: 'Item name' })
  await user.clear(field)
  await user.tab()
  expect(field).toHaveValue('Monitor')
  // Leaving the emptied field brings the name back without reporting a rename.
  expect(handleRename).not.toHaveBeenCalled()
  // Typed after the restored name this makes 'Monitor 7 ', and the space at the end is gone from
  // what is reported.
  await user.type(field, ' 7 ')
  await user.tab()
  expect(handleRename).toHaveBeenCalledWith('gear:1', 'Monitor 7')
})

it('names each day of use once, whoever noted it', () => {
  const first = '2026-02-03'
  const second = '2026-02-10'
  // The later day is noted by both and stands before the earlier one, so this covers duplicates as
  // well as order.
  render(<ItemFacts item={{ ...item('Camera'), _ttUsage: { me: [second, first], ida: [second] } }} t={t} />)
  expect(screen.getByText('Days of use').nextSibling).toHaveTextContent(
    `${formatDate(first)}, ${formatDate(second)}`,
  )
})

/**
 * Plays the part of the dialog: it keeps the row in state and passes each stored version to the
 * spy.
 */
function Crane({ onStore }: { onStore: (item: GearItem) => void }) {
  const [crane, setCrane] = useState(item('Crane', 'device'))
  const store = (next: GearItem) => {
    setCrane(next)
    onStore(next)
  }
  return (
    <ItemName
      item={crane}
      onChange={(name) => store(withItemField(crane, 'name', name))}
      onRestore={(before) => store(withNameOf(crane, before))}
      onDone={() => {}}
    />
  )
}

it('gives an emptied name its old text back with its device, also where the dialog closes first', async () => {
  const stored = vi.fn()
  const { unmount } = render(<Crane onStore={stored} />)
  const field = screen.getByRole('textbox', { name: 'Item name' })
  // Clearing focuses the field, and that is when ItemName remembers the row to go back to.
  await userEvent.clear(field)
  await userEvent.tab()
  expect(field).toHaveValue('Crane')
  // Typed back by hand it is no other name either.
  await userEvent.type(field, 's{Backspace}')
  await userEvent.tab()
  // Compares the whole row, so the device has to be back too, not just the name.
  expect(stored).toHaveBeenLastCalledWith(item('Crane', 'device'))
  await userEvent.clear(field)
  // The emptied name has really been stored by now, so the restore that follows has something to
  // undo.
  expect(stored).toHaveBeenLastCalledWith(expect.objectContaining({ name: '' }))
  // No blur comes before this, so only the cleanup of ItemName's effect can bring the old row
  // back.
  unmount()
  expect(stored).toHaveBeenLastCalledWith(item('Crane', 'device'))
})
