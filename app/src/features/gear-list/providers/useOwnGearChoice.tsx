/*
 * Matches the given rows with the user's owned gear when `choose` runs, warns by toast of matches
 * that are out of service, and then either calls `give` or first asks about worn items. The caller
 * has to render the returned `question`: for worn gear, `give` runs only once that has been
 * confirmed.
 */
import { type ReactNode, useState } from 'react'
import { getAppState } from '@/core/state'
import { isOutOfService, isWorn } from '@/data/owned-gear'
import { matchOwnedGear } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { WornGearQuestion } from '@/shared/components/gear-picker'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { showToast } from '@/shared/services/showToast'
import type { GearItem } from '@/types'

/** Gives rows to the user's own shelf: asks before worn gear goes out, and says which is out of service. */
export function useOwnGearChoice(rows: readonly GearItem[], give: () => void) {
  const { t } = useTranslation()
  const titleOf = useGearTitle()
  const [worn, setWorn] = useState<readonly OwnedGearItem[]>([])
  const choose = () => {
    const { ownedGear } = getAppState()
    // A row counts with its first match alone, and one without a match drops out. The Set keeps an
    // item that two rows share from being named twice.
    const meant = [...new Set(rows.flatMap((row) => matchOwnedGear(row, ownedGear)[0] ?? []))]
    const broken = meant.filter(isOutOfService)
    if (broken.length) {
      showToast({
        type: 'warning',
        message: t('provider.outOfService', '{names}: out of service, not assigned', {
          names: broken.map(titleOf).join(', '),
        }),
      })
    }
    // An item that is both worn and out of service appears in the toast alone, not in the question
    // too.
    const asked = meant.filter((item) => isWorn(item) && !isOutOfService(item))
    if (asked.length) setWorn(asked)
    else give()
  }
  const question: ReactNode = worn.length > 0 && (
    <WornGearQuestion
      items={worn.map((item) => ({ name: titleOf(item), item }))}
      onConfirm={give}
      onCancel={() => setWorn([])}
    />
  )
  return { choose, question }
}
