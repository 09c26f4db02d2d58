import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { GearLabel } from './GearLabel'
import { labelledSets, labelOfSet } from './gearLabels'

/** A label to print for a set. It stays right whatever is changed in the set. */
export function SetLabel({ set }: { set: GearSet }) {
  const { t } = useTranslation()
  const target = labelOfSet(set)
  return (
    target && (
      <GearLabel
        target={target}
        title={t('gearSets.qrTitle', 'Set QR Code')}
        hint={t('gearSets.qrHint', 'Scan to add this set to a project’s gear list')}
        printText={t('gearSets.printLabel', 'Print Set Label')}
        things={() => labelledSets([set])}
      />
    )
  )
}
