import type { SyncPorts } from '../syncPorts'
import type { SyncRow } from '../syncServer'

const mostRows = 400
const fewestRows = 5
/** A page of rows is read at one go, and so is what of it is taken in together. */
const pageCharacters = 400_000
const portionCharacters = 150_000

interface Page {
  /** None when there is nothing new. */
  portions: readonly (readonly SyncRow[])[]
  rowCount: number
  hasMore: boolean
}

/** Fetches rows in pages that suit their size: a project is a thousand times as large as an entry of a journal. */
export function createPager({ server, clock }: Pick<SyncPorts, 'server' | 'clock'>) {
  let pageSize = 20
  return async (after: number): Promise<Page> => {
    const asked = pageSize
    const rows = await server.fetchRows(after, asked)
    const portions: SyncRow[][] = []
    let size = 0
    let ofPortion = Number.POSITIVE_INFINITY
    for (const row of rows) {
      const characters = JSON.stringify(row).length
      if (ofPortion + characters > portionCharacters) {
        portions.push([])
        ofPortion = 0
      }
      portions.at(-1)?.push(row)
      ofPortion += characters
      size += characters
      await clock.breathe()
    }
    if (size > pageCharacters)
      pageSize = Math.max(fewestRows, Math.floor((rows.length * pageCharacters) / size))
    else if (size && size < pageCharacters / 4) pageSize = Math.min(mostRows, pageSize * 2)
    return { portions, rowCount: rows.length, hasMore: rows.length === asked }
  }
}
