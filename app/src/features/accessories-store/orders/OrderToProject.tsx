/*
 * Turns the lines of an order into gear list rows for the projects picked in the dialog.
 * `makeRows` does the work for one project and leaves out lines whose id is on its list already;
 * it serves both for adding and for the notice, where an empty result means that nothing is left
 * to add. Ids are derived from project, order and position instead of drawn at random, and the
 * check for duplicates rests on that.
 */
import { findAccessory } from '@common/accessories/products'
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { gearListPlaceOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { AddToProjectsDialog } from '@/shared/components/projects/AddToProjectsDialog'
import { useAddRows } from '@/shared/hooks/projects/useAddRows'
import { useNewRows, useRowOwner } from '@/shared/hooks/projects/useNewRows'
import { stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { describeLine } from '../cart/formatCartLineOptions'

/**
 * Looks at parts below a row as well, so a bought thing that was moved under another row still
 * counts as present. It goes one level deep.
 */
const idsOnList = ({ categories, temporaryGear }: Project) =>
  new Set(
    [...categories, ...temporaryGear]
      .flatMap(({ items }) => items)
      .flatMap(({ id, subItems = [] }) => [id, ...subItems.map((part) => part.id)]),
  )

/** Puts what was bought onto gear lists, as one's own gear that comes along. */
export function OrderToProject({ order, onClose }: { order: AccessoriesOrder; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const addRows = useAddRows()
  const { fromText } = useNewRows()
  const { ownerStamp } = useRowOwner()
  const makeRows = (project: Project) => {
    const known = idsOnList(project)
    // `place` is part of the id, so the order of `items` must stay the same between calls. Two
    // lines with the same product still get two rows.
    return order.items.flatMap((line, place) => {
      // The same on all devices: two that add the order offline add it once.
      const id = stableId([project.id, order.id, place].join(' '))
      if (known.has(id)) return []
      // A product that is no longer found keeps its id as the name, so its line is not lost.
      const name = findAccessory(line.productId)?.name[locale] ?? line.productId
      const row = fromText(name, { quantity: line.quantity })
      // Suppliers that `fromText` has set are kept; without any, the whole quantity is assigned to
      // the owner from `ownerStamp`.
      const suppliers = row.providerAssignments?.length
        ? row.providerAssignments
        : [{ type: 'owned_user' as const, quantity: line.quantity, ...ownerStamp }]
      // Suppliers need derived ids as well, or two devices would each bring their own for the same
      // row.
      const providerAssignments = suppliers.map((supplier, index) => ({
        ...supplier,
        id: stableId([id, index].join(' ')),
      }))
      return [
        {
          place: gearListPlaceOf({ name }),
          row: { ...row, id, details: describeLine(line) || row.details, providerAssignments },
        },
      ]
    })
  }
  return (
    <AddToProjectsDialog
      description={t('store.orderNumber', 'Order {number}', { number: order.number })}
      onAdd={(projects) => addRows(projects, makeRows)}
      onClose={onClose}
    >
      {(projects) => {
        // Names the projects that lack no line. With two lines of which one was removed from the
        // list, `makeRows` returns one row: the project is not named, and adding restores just
        // that row.
        const names = projects
          .filter((project) => !makeRows(project).length)
          .map(({ name }) => name || t('project.untitled', 'Untitled project'))
        return (
          names.length > 0 && (
            <Notice>
              {t('store.onList', 'This order is on the gear list already: {projects}', {
                projects: names.join(', '),
              })}
            </Notice>
          )
        )
      }}
    </AddToProjectsDialog>
  )
}
