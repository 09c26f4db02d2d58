/*
 * Counts the deleted gear still waiting for an answer and shows the number with a label. It uses
 * the same search as AssetsRoute, here on the records that `scope` lets through.
 */
import { useMemo } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useRecords } from '@/core/records'
import { findGearWithoutAnswer } from '@/data/billing'
import { fixedAssets } from '@/data/records/fixedAssets'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'

/** In the list of accounting: gear that was deleted while it still had a value. */
export default function OpenQuestions() {
  const { tPlural } = useTranslation()
  const { scope } = useCompanyScope()
  const gear = useRecords(ownedGear)
  const assets = useRecords(fixedAssets)
  // Gear and assets both pass through `scope` before they are compared, so that the two lists
  // cover the same company.
  const { length } = useMemo(() => findGearWithoutAnswer(scope(gear), scope(assets)), [scope, gear, assets])
  return (
    <AttentionCount
      count={length}
      label={tPlural('assets.open.count', length, {
        one: '{count} deleted item still has a value',
        other: '{count} deleted items still have a value',
      })}
    />
  )
}
