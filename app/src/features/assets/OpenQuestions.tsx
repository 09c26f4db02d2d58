import { useMemo } from 'react'
import { findGearWithoutAnswer } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'
import { useAssetBooks } from './useAssetBooks'

/** In the list of accounting: gear that was deleted while it still had a value. */
export default function OpenQuestions() {
  const { tPlural } = useTranslation()
  const { ownedGear, fixedAssets } = useAssetBooks()
  const { length } = useMemo(() => findGearWithoutAnswer(ownedGear, fixedAssets), [ownedGear, fixedAssets])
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
