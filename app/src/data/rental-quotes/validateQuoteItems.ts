import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { quoteNameSimilarity, readName } from './nameSimilarity'

interface NamedGear {
  id: string
  name: string
  quantity?: number
}

export interface QuoteItemCheck {
  quoteItem: QuoteItem
  /** The device that the library knows by this name. */
  device: NamedGear | null
  /** What the person has of it themselves. */
  owned: NamedGear | null
}

const leastSimilarity = 0.6

/** Says which lines of a quote the device library knows, and which the person needn't rent. */
export function validateQuoteItemsAgainstLibrary(
  items: readonly QuoteItem[],
  {
    deviceLibraryItems,
    ownedGearItems,
  }: { deviceLibraryItems: readonly NamedGear[]; ownedGearItems: readonly NamedGear[] },
): QuoteItemCheck[] {
  const [devices, owned] = [deviceLibraryItems, ownedGearItems].map((gear) =>
    gear.map((item) => [item, readName(item.name)] as const).filter(([, { text }]) => text),
  ) as [Known, Known]
  return items.map((quoteItem) => {
    const name = readName(quoteItem.name)
    return { quoteItem, device: bestOf(devices, name), owned: bestOf(owned, name) }
  })
}

type Known = (readonly [NamedGear, ReturnType<typeof readName>])[]

function bestOf(gear: Known, wanted: ReturnType<typeof readName>): NamedGear | null {
  let best: NamedGear | null = null
  let most = 0
  for (const [item, name] of gear) {
    const score = quoteNameSimilarity(wanted, name)
    if (score >= leastSimilarity && score > most) [best, most] = [item, score]
    if (most === 1) break
  }
  return best
}
