/*
 * Deletes items, erases them for good or restores them, and offers an undo after each. `asked`
 * holds the items that the dialog is about, and null means that it is closed. `remove` asks only
 * where projects or renters are concerned, `erase` does so each time, and `restore` doesn't ask.
 * All three end in `tell`. The caller has to draw the returned `dialog`, or a question would never
 * be seen.
 */
import { useState } from 'react'
import { deleteOwnedGear, eraseOwnedGear, restoreOwnedGear } from '@/core/owned-gear'
import { forgetGearPhotos } from '@/core/owned-gear/photos'
import { offerUndo } from '@/core/records'
import type { Changes } from '@/data/changes'
import { photosOf } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { whenToastLeaves } from '@/shared/services/showToast'
import { useGearFacts } from './gearFacts'

/**
 * Of six projects the dialog names four and adds "+2".
 */
const mostNamed = 4

/** Deletes items and brings them back. Answers the dialog to draw. */
export function useGearRemoval(onGone: () => void) {
  const { t, tPlural } = useTranslation()
  const { projects, places } = useGearFacts()
  const [asked, setAsked] = useState<{ items: readonly ListedGear[]; forGood: boolean } | null>(null)
  const idsOf = (items: readonly ListedGear[]) => items.map(({ id }) => id)
  // The changes are an argument, so the items are already deleted or restored when `onGone` runs.
  // The toast is returned because `erase` waits for it.
  const tell = (message: string, changes: Changes) => {
    onGone()
    return offerUndo(message, changes)
  }
  // The name is used only in the wording for one item, so the first is enough. It is "" for an
  // empty list, as while the dialog is closed.
  const named = (items: readonly ListedGear[]) => ({ name: items[0]?.__title ?? '' })
  const remove = (items: readonly ListedGear[]) => {
    setAsked(null)
    tell(
      tPlural(
        'ownedGear.deletedToast',
        items.length,
        { one: '{name} deleted', other: '{count} items deleted' },
        named(items),
      ),
      deleteOwnedGear(idsOf(items)),
    )
  }
  const erase = async (items: readonly ListedGear[]) => {
    // Closes the dialog before the wait, so that it doesn't stay open while the items are erased.
    setAsked(null)
    const changes = await eraseOwnedGear(idsOf(items))
    const toast = tell(
      tPlural(
        'ownedGear.erasedToast',
        items.length,
        { one: '{name} deleted for good', other: '{count} items deleted for good' },
        named(items),
      ),
      changes,
    )
    // The photos have to outlast the toast, because an undo brings back items that still point to
    // them. `items` is the list from before the erasing, so it still knows its photos.
    void whenToastLeaves(toast).then(() => forgetGearPhotos(items.flatMap(photosOf)))
  }
  // Goes by name and drops repeats: two items that are both needed in one project list it once.
  const usedIn = (items: readonly ListedGear[]) => [
    ...new Set(items.flatMap(({ id }) => projects.get(id)?.projectNames ?? [])),
  ]
  // Keeps only rentals; places in projects are covered by `usedIn`.
  const outWith = (items: readonly ListedGear[]) => [
    ...new Set(
      items.flatMap(({ id }) =>
        (places.get(id) ?? []).flatMap(({ kind, name }) => (kind === 'rental' ? name : [])),
      ),
    ),
  ]
  // While the dialog is closed these defaults give an empty list, so the titles and texts below
  // can be built without a check for null.
  const { items = [], forGood = false } = asked ?? {}
  const renters = outWith(items)
  const names = usedIn(items)
  // The dialog works with the items kept in `asked`, so a selection that changes while it is open
  // doesn't change what gets deleted.
  return {
    /** Asks first where projects need them, or somebody has them now. */
    remove: (chosen: readonly ListedGear[]) =>
      usedIn(chosen).length || outWith(chosen).length
        ? setAsked({ items: chosen, forGood: false })
        : remove(chosen),
    // Asks even if nothing needs the items, since their records go too.
    erase: (chosen: readonly ListedGear[]) => setAsked({ items: chosen, forGood: true }),
    restore: (chosen: readonly ListedGear[]) =>
      tell(
        tPlural(
          'ownedGear.restoredToast',
          chosen.length,
          { one: '{name} is back', other: '{count} items are back' },
          named(chosen),
        ),
        restoreOwnedGear(idsOf(chosen)),
      ),
    dialog: (
      <ConfirmDialog
        isOpen={asked !== null}
        isDestructive
        title={
          forGood
            ? tPlural(
                'ownedGear.eraseTitle',
                items.length,
                { one: 'Delete {name} for good?', other: 'Delete {count} items for good?' },
                named(items),
              )
            : tPlural(
                'ownedGear.deleteTitle',
                items.length,
                { one: 'Delete {name}?', other: 'Delete {count} items?' },
                named(items),
              )
        }
        confirmText={forGood ? t('ownedGear.erase', 'Delete for good') : t('ownedGear.delete', 'Delete')}
        onCancel={() => setAsked(null)}
        onConfirm={() => (forGood ? void erase(items) : remove(items))}
      >
        {forGood && (
          <p>{t('ownedGear.eraseText', 'Their serial numbers, prices and damage log go with them.')}</p>
        )}
        {renters.length > 0 && (
          <p>
            {t('ownedGear.outWith', 'Out now with {renters}. It still has to come back.', {
              renters: renters.join(', '),
            })}
          </p>
        )}
        {names.length > 0 && (
          <p>
            {t('ownedGear.usedIn', 'Needed in {projects}. The rows stay on these gear lists.', {
              projects: [
                ...names.slice(0, mostNamed),
                ...(names.length > mostNamed ? [`+${names.length - mostNamed}`] : []),
              ].join(', '),
            })}
          </p>
        )}
      </ConfirmDialog>
    ),
  }
}
