import { useCallback } from 'react'
import { useSearchParams } from 'react-router'
import { useAppState } from '@/core/state'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { findScannedGear } from './scannedGear'

/** The set that a phone's own camera has read: the address names it until it was added or given up. */
export function useWaitingSet() {
  const [search, setSearch] = useSearchParams()
  const id = search.get('set')
  const set = useAppState(({ ownedGear, gearSets }): GearSet | undefined => {
    const found = id && findScannedGear(`/scan?type=set&id=${encodeURIComponent(id)}`, ownedGear, gearSets)
    return found && found.kind === 'set' ? found.set : undefined
  })
  const forget = useCallback(
    () =>
      setSearch(
        (before) => {
          before.delete('set')
          return before
        },
        { replace: true },
      ),
    [setSearch],
  )
  return { isWaiting: Boolean(id), set, forget }
}

/** A list has many categories: the person says which one takes the set. */
export function ScannedSetNotice() {
  const { t } = useTranslation()
  const { isWaiting, set, forget } = useWaitingSet()
  if (!isWaiting) return null
  return (
    <Notice tone={set ? 'info' : 'warning'} className="mx-4 mt-3" onClose={forget}>
      {set
        ? t('scanner.chooseCategory', 'Press the scan button of a category to add {name} there.', {
            name: set.name,
          })
        : t('scanner.notFound', 'No matching item or set in this project.')}
    </Notice>
  )
}
