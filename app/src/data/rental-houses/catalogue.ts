/** Days in a row ("2026-03-29") on which fewer can be had than the catalogue has. */
export interface FreeStretch {
  first: string
  last: string
  free: number
}

/** What others see of an item. Whatever is not named here stays with the owner. */
export interface CatalogueItem {
  id: string
  name: string
  /** Slug of a gear category, or what somebody wrote; "" without one. */
  category: string
  quantity: number
  note: string
  /** When less of the item is free; missing where the owner doesn't say. */
  lessFree?: FreeStretch[]
  components: { name: string; quantity: number }[]
}

export interface CatalogueSet {
  id: string
  name: string
  category: string
  /** How many of these sets can go out at once. */
  quantity: number
  lessFree?: FreeStretch[]
  type: 'set'
  deviceLibraryItemId: null
  subItems: { id: string; name: string; quantity: number; deviceLibraryItemId: string | null }[]
}

export interface CataloguePrice {
  /** The price in the currency of the owner. */
  day: number
  week?: number | null
  month?: number | null
}

export interface CatalogueCompany {
  contact_person?: string
  phone?: string
  email?: string
  website?: string
  address?: string
  city?: string
  country?: string
}

/** What the public page shows. */
export interface CataloguePayload {
  houseName: string
  company: CatalogueCompany
  items: (CatalogueItem | CatalogueSet)[]
  /** All categories of the catalogue, in the order in which they stand. */
  categoryOrder: string[]
}

export interface CatalogueCopies {
  payload: CataloguePayload
  /** Colleagues always get all items, whatever the public page does with sets. */
  crew: { items: CatalogueItem[]; sets: CatalogueSet[]; currency: string }
  prices: Record<string, CataloguePrice>
}
