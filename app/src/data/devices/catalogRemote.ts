/*
 * Reads the public catalogue over HTTP with the public key alone. Both readers share one request
 * function, which throws on a failed status or an answer that is no list, so one bad page rejects
 * the whole category. The exported instance is null unless both address and key are configured.
 */
import { config } from '@/shared/services/config'
import { isRecord } from '@/shared/utils/plain'
import type { CatalogDevice } from '@/types'

/** The backend's public device catalogue. */
export interface CatalogRemote {
  /** The current version of each category. */
  readVersions(): Promise<Record<string, number>>
  readDevices(category: string): Promise<CatalogDevice[]>
}

const pageSize = 1000
/**
 * Milliseconds for each request; a category of several pages may take longer in all.
 */
const patience = 15_000

/** Reads as anybody could: without the user's session, so that no token ever travels with it. */
function createCatalogRemote(address: string, publicKey: string): CatalogRemote {
  async function read(table: string, query: string): Promise<Record<string, unknown>[]> {
    const response = await fetch(`${address.replace(/\/$/, '')}/rest/v1/${table}?${query}`, {
      headers: {
        apikey: publicKey,
        authorization: `Bearer ${publicKey}`,
        'x-client-info': 'rigsheet-editor-catalog',
      },
      credentials: 'omit',
      signal: AbortSignal.timeout(patience),
    })
    if (!response.ok) throw new Error(`The catalogue table ${table} answered ${response.status}`)
    const rows: unknown = await response.json()
    if (!Array.isArray(rows)) throw new Error(`The catalogue table ${table} answered no list`)
    return rows.filter(isRecord)
  }

  return {
    async readVersions() {
      const rows = await read('stock_versions', 'select=category,version')
      // A version that is no number becomes 0, which the sync takes as nothing to fetch.
      return Object.fromEntries(rows.map(({ category, version }) => [String(category), Number(version) || 0]))
    },
    async readDevices(category) {
      // Each capital becomes an underscore and its small letter: "someKind" reads stock_some_kind.
      const table = `stock_${category.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)}`
      const devices: CatalogDevice[] = []
      for (;;) {
        // The order by id gives the offsets a fixed sequence to count in. 2300 rows are read at 0,
        // 1000 and 2000, where 300 rows end the loop; exactly 1000 rows cost one more, empty
        // request.
        const page = await read(table, `select=device&order=id&limit=${pageSize}&offset=${devices.length}`)
        devices.push(...page.map(({ device }) => device as CatalogDevice))
        if (page.length < pageSize) return devices
      }
    },
  }
}

/** Null while no backend is configured. */
export const catalogRemote: CatalogRemote | null =
  config.backendUrl && config.backendAnonKey
    ? createCatalogRemote(config.backendUrl, config.backendAnonKey)
    : null
