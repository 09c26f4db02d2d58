import { type InState, recordList } from '../recordKind'
import type { OwnedGearItem } from './ownedGear'

export const assetClasses = ['equipment', 'vehicle', 'computer', 'furniture', 'software', 'other'] as const
export type AssetClass = (typeof assetClasses)[number]

/** How an asset left the business. */
export interface AssetDisposal {
  /** "YYYY-MM-DD", like all days here. */
  date: string
  reason: 'sold' | 'scrapped' | 'withdrawn_private'
  /** What a sale brought, without its VAT. */
  proceedsNet?: number
  /** Percentage of VAT on the sale, such as 19. */
  vatRate?: number
  /** An invoice here says what the sale brought, and counts for it. */
  isInvoiced?: boolean
}

/** The value with which an asset came into these books from others. */
export interface AssetOpening {
  asOfYear: number
  /** Book value at the start of `asOfYear`. */
  restbuchwert: number
  accumulatedAfa: number
}

/** What the books need of a piece of own gear whose record is deleted for good. */
export type GearInBooks = Pick<
  OwnedGearItem,
  | 'label'
  | 'purchase_price'
  | 'purchase_date'
  | 'purchase_dates'
  | 'depreciation_years'
  | 'depreciation_method'
  | 'quantity'
>

/** Something that loses its value over the years: an asset of its own, or what the books add to a piece of own gear. */
export interface FixedAsset {
  id: string
  uid?: string
  source?: 'manual' | 'gear'
  companyId?: string
  /** The piece of own gear, where `source` is "gear". */
  linkedGearItemId?: string
  gearItem?: GearInBooks
  name?: string
  assetClass?: AssetClass
  /** The base of depreciation as entered: net, but for a small business. */
  acquisitionCost?: number
  acquisitionDate?: string
  usefulLifeYears?: number
  opening?: AssetOpening | null
  disposal?: AssetDisposal | null
  notes?: string
  deleted?: boolean
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    fixedAssets: InState<typeof fixedAssets>
  }
}

export const fixedAssets = recordList<FixedAsset>('fixedAssets', {
  keepsDeleted: true,
  refersTo: { companyId: 'companies', linkedGearItemId: 'ownedGear' },
})
