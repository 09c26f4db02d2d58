import type { SharedGear, SharedGearSet } from '@/data/owned-gear'
import type { CatalogueItem, CataloguePrice, CatalogueSet } from './catalogue'
import type { SharedCatalogue } from './services/catalogues'

type Owner = Pick<SharedCatalogue, 'ownerUid' | 'ownerName' | 'prices'>

const nameOf = ({ ownerName }: Owner) => ownerName || 'Unknown'

function toSharedGear({ id, name, category, quantity, note }: CatalogueItem, owner: Owner): SharedGear {
  const price = owner.prices?.[id]
  return {
    id,
    label: name,
    details: note,
    quantity,
    category_override: category,
    list_price_per_day: price?.day ?? null,
    list_price_per_week: price?.week ?? null,
    list_price_per_month: price?.month ?? null,
    _source: 'shared_connected_crew',
    _sourceLabel: nameOf(owner),
    _sharedFromUserId: owner.ownerUid,
    _sharedFromName: nameOf(owner),
    _priceVisible: owner.prices !== null,
  }
}

/** Somebody else's set, to read. Its prices have left the server only where their owner shows them. */
export function buildVirtualSharedSet(
  { id, name, subItems }: Pick<CatalogueSet, 'id' | 'name' | 'subItems'>,
  owner: Owner,
): SharedGearSet {
  const price: CataloguePrice | undefined = owner.prices?.[id]
  return {
    id: `shared:${owner.ownerUid}:${id.replace(/^set:/, '')}`,
    name,
    pricing_mode: 'fixed',
    set_price_per_day: price?.day ?? null,
    set_price_per_week: price?.week ?? null,
    set_price_per_month: price?.month ?? null,
    items: subItems.map((item) => ({ id: item.id, owned_gear_id: item.id, quantity: item.quantity })),
    _sharedFromUserId: owner.ownerUid,
    _sharedFromName: nameOf(owner),
    _readOnly: true,
  }
}

export interface SharedRegister {
  items: readonly SharedGear[]
  sets: readonly SharedGearSet[]
}

/** What connections lend, as things that can go onto a gear list. */
export const readSharedGear = (catalogues: readonly SharedCatalogue[]): SharedRegister => ({
  items: catalogues.flatMap((catalogue) => catalogue.items.map((item) => toSharedGear(item, catalogue))),
  sets: catalogues.flatMap((catalogue) => catalogue.sets.map((set) => buildVirtualSharedSet(set, catalogue))),
})
