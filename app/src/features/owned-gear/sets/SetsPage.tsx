/*
 * Lists the sets and opens the detail, the form and the label dialog from the list. Stored sets
 * are joined with the register into `ListedSet` rows, which the columns and the search then read
 * without looking up anything more. Two states say which dialog is open, one for the set being
 * edited and one for printing. Because the rows depend on the register as well as on the sets, a
 * change to an item renews them too.
 */
import { Boxes, Package, QrCode } from 'lucide-react'
import { type ReactNode, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { deleteGearSets } from '@/core/owned-gear/sets'
import { offerUndo, useRecords } from '@/core/records'
import { calculateGearSetPricing } from '@/data/owned-gear'
import { type GearSet, gearSets } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { type ListedGear, useListedGear } from '@/shared/hooks/device/useListedGear'
import { compareNames } from '@/shared/utils/compareNames'
import { getCurrencySign } from '@/shared/utils/currency'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { searchTexts } from '@/shared/utils/searchUtils'
import { LabelDialog } from '../labels/GearLabel'
import { labelledSets } from '../labels/gearLabels'
import { Amount } from '../list/gearColumns'
import { SetDetail } from './SetDetail'
import '../list/ItemsPage.css'

/**
 * Loads the editor when it is first shown. The module exports it by name while a lazy component
 * needs a default export, so the import is wrapped.
 */
const SetEditor = lazyWithRetry(async () => ({ default: (await import('./SetEditor')).SetEditor }), {
  componentName: 'SetEditor',
})

/** A set with what its members say. */
export interface ListedSet extends GearSet {
  /**
   * The titles of the members in one text, for the column and the search alike.
   */
  __members: string
  /**
   * The price for a day, 0 when none can be worked out.
   */
  __day: number
}

/**
 * Includes the members' titles, so a set is also found by what is in it.
 */
const search = searchTexts(({ name, description, __members }: ListedSet) => [name, description, __members])

/**
 * Titles in the order of the set. An item that isn't in the map, or has no title, yields an empty
 * array that `flatMap` drops: members A, unknown and C give two names, with no gap between them.
 */
export const namesOfMembers = ({ items = [] }: GearSet, gear: ReadonlyMap<string, ListedGear>): string[] =>
  items.flatMap(({ owned_gear_id: id }) => gear.get(id)?.__title || [])

/** Items that go out together, under one name and one price. */
export function SetsPage({ tabs }: { tabs: ReactNode }) {
  const { t, tPlural, locale } = useTranslation()
  const navigate = useNavigate()
  const register = useListedGear()
  const gear = useMemo(() => new Map(register.map((item) => [item.id, item])), [register])
  const stored = useRecords(gearSets)
  // The filter makes a new array, so sorting in place leaves the stored records in their order. A
  // set without a name sorts as ''.
  const sets = useMemo(
    () =>
      stored
        .filter(({ deleted_at }) => !deleted_at)
        .map(
          (set): ListedSet => ({
            ...set,
            __members: namesOfMembers(set, gear).join(', '),
            __day: calculateGearSetPricing(set, register)?.day ?? 0,
          }),
        )
        .sort((a, b) => compareNames(a.name ?? '', b.name ?? '')),
    [stored, gear, register],
  )
  // Null while the form is closed. A value without an id opens it for a new set, one with an id
  // for that set.
  const [edited, setEdited] = useState<Partial<GearSet> | null>(null)
  const [isPrinting, setPrinting] = useState(false)
  const page = useListPage({ entries: sets, address: 'set', search })
  // Rebuilt when the language changes, since the labels and the currency sign come from it.
  const columns = useMemo(
    (): readonly ListColumn<ListedSet>[] => [
      { id: 'name', label: t('ownedGear.sets.set', 'Set'), onPhone: 'name', cell: ({ name }) => name },
      {
        id: 'members',
        label: t('ownedGear.sets.items', 'Items'),
        onPhone: 'detail',
        cell: ({ __members }) => __members,
      },
      {
        id: 'day',
        label: t('ownedGear.perDay', '{currency} a day', { currency: getCurrencySign(locale) }),
        width: 92,
        isNumber: true,
        onPhone: 'end',
        cell: ({ __day }) => <Amount value={__day} />,
      },
    ],
    [t, locale],
  )
  // Deleting comes first because it returns the changes that the undo needs. The detail is then
  // closed, as it would show a set that has left the list.
  const remove = ({ id, name = '' }: GearSet) => {
    const changes = deleteGearSets([id])
    page.close()
    offerUndo(t('ownedGear.sets.deleted', '{name} deleted', { name }), changes)
  }
  // The name starts off the new set's form; the button of the empty state passes a blank one.
  const create = (name: string) => setEdited({ name })
  const createLabel = t('ownedGear.sets.new', 'New set')
  // While there are no sets, the empty state offers to create one and the list's own create action
  // is left out. The editor's key is the set's id or 'new', so opening another set starts a fresh
  // form and doesn't carry over the state of the last. A new set's id goes to `page.reveal`.
  return (
    <ListPage
      tour="owned-gear"
      page={page}
      className="owned-gear"
      title={t('ownedGear.title', 'Owned Gear')}
      subtitle={tabs}
      columns={columns}
      nameOf={({ name = '' }) => name}
      search={t('ownedGear.sets.search', 'Search sets and their items')}
      create={sets.length ? { label: createLabel, onSelect: create } : undefined}
      actions={[
        page.shown.length > 0 && {
          label: t('labels.print', 'Print labels'),
          icon: QrCode,
          // The labels are made for `page.shown`, not for `sets`, and the action is offered only
          // while that has entries.
          onSelect: () => setPrinting(true),
        },
        {
          label: t('ownedGear.items', 'Items'),
          icon: Package,
          isPhoneOnly: true,
          // `navigate` may return a promise; `void` drops it on purpose.
          onSelect: () => void navigate('/owned-gear'),
        },
      ]}
      detail={(set) => (
        <SetDetail
          set={set}
          gear={gear}
          onEdit={() => setEdited(set)}
          onDelete={() => remove(set)}
          onClose={page.close}
        />
      )}
      empty={
        sets.length ? undefined : (
          <EmptyState
            illustration="case"
            title={t('ownedGear.sets.emptyTitle', 'No sets yet')}
            description={t(
              'ownedGear.sets.emptyText',
              'A camera with all that belongs to it, or a case of lenses: one name, one price, one step onto a gear list.',
            )}
            action={{ label: createLabel, icon: Boxes, onClick: () => create('') }}
          />
        )
      }
    >
      <span className="sr-only" aria-live="polite">
        {tPlural('ownedGear.sets.count', sets.length, { one: '{count} set', other: '{count} sets' })}
      </span>
      {isPrinting && (
        <DialogOnDemand onClose={() => setPrinting(false)}>
          <LabelDialog things={labelledSets(page.shown)} onClose={() => setPrinting(false)} />
        </DialogOnDemand>
      )}
      {edited && (
        <DialogOnDemand onClose={() => setEdited(null)}>
          <SetEditor
            key={edited.id ?? 'new'}
            set={edited}
            onCreated={page.reveal}
            onClose={() => setEdited(null)}
          />
        </DialogOnDemand>
      )}
    </ListPage>
  )
}
