import { useMemo } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useRecords } from '@/core/records'
import type { AssetBooks } from '@/data/billing'
import { fixedAssets } from '@/data/records/fixedAssets'
import { useListedGear } from '@/shared/hooks/device/useListedGear'

/** What the open books know of things that lose their value. Own gear is called as in its own list. */
export function useAssetBooks(): AssetBooks {
  const { scope } = useCompanyScope()
  const gear = useListedGear()
  const assets = useRecords(fixedAssets)
  return useMemo(
    () => ({
      ownedGear: scope(gear).map((item) =>
        item.label === item.__title ? item : { ...item, label: item.__title },
      ),
      fixedAssets: scope(assets),
    }),
    [scope, gear, assets],
  )
}
