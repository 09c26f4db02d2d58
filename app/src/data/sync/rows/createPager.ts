import type { SyncPorts } from '../syncPorts'
import type { RowHash, SyncRow } from '../syncServer'

const mostRows = 400
const fewestRows = 5
const namedAtOnce = 2000
/** How much of the rows is fetched at once, and how much of them is taken in together. */
const pageCharacters = 400_000
const portionCharacters = 150_000

interface Page {
  /** Rows in portions that can be taken in at once; none when there is nothing new. */
  portions: readonly (readonly SyncRow[])[]
  rowCount: number
  hasMore: boolean
}

/** Fetches rows in pages that suit their size: a project is a thousand times as large as an entry of a journal. */
export function createPager({ server, clock }: Pick<SyncPorts, 'server' | 'clock'>) {
  /** How many characters rows of each type have had of late. */
  const sizes = new Map<string, number>()
  /** The rows that come next, without their data. */
  let ahead: readonly Pick<RowHash, 'type' | 'rev'>[] = []
  let hasMore = false

  /** Says how many of the next rows can be read in a moment. Rows of a type that is new here may be as large as any. */
  async function countNext(after: number): Promise<number> {
    ahead = ahead.filter(({ rev }) => rev > after)
    if (!ahead.length) ahead = await server.fetchHashes(after, namedAtOnce)
    let size = 0
    const end = ahead.findIndex(({ type }) => {
      size += sizes.get(type) ?? pageCharacters / fewestRows
      return size > pageCharacters
    })
    // Asking for one row more than there are shows that nothing follows.
    return Math.min(mostRows, Math.max(fewestRows, end < 0 ? ahead.length + 1 : end))
  }

  return async (after: number): Promise<Page> => {
    // Mostly there are few new rows, and nobody has to ask what they are.
    const asked = hasMore ? await countNext(after) : fewestRows
    const rows = await server.fetchRows(after, asked)
    const portions: SyncRow[][] = []
    let ofPortion = Number.POSITIVE_INFINITY
    for (const row of rows) {
      const characters = JSON.stringify(row).length
      sizes.set(row.type, Math.max(characters, (sizes.get(row.type) ?? 0) * 0.9))
      if (ofPortion + characters > portionCharacters) {
        portions.push([])
        ofPortion = 0
      }
      portions.at(-1)?.push(row)
      ofPortion += characters
      await clock.breathe()
    }
    hasMore = rows.length === asked
    return { portions, rowCount: rows.length, hasMore }
  }
}
