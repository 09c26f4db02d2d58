/*
 * Merges the JSON files of the catalogue folder into one catalogue and delivers it at a single
 * address, by request in development and as an asset in a build. `readCatalog` keeps nothing
 * between calls, so each caller gets the state on disk.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { assembleCatalog } from '../src/data/devices/assembleCatalog.ts'
import { DEVICE_CATEGORIES } from '../src/data/devices/deviceCategories.ts'
import type { DeviceCatalog } from '../src/types/index.ts'

const address = 'data/device-catalog.json'
const folder = fileURLToPath(new URL('../src/data/devices/catalog/', import.meta.url))

export function readCatalog(): DeviceCatalog {
  // Sorting hands the files to `assembleCatalog` in the same order on every machine.
  const files = readdirSync(folder)
    .filter((name) => name.endsWith('.json'))
    .sort()
  return assembleCatalog(
    DEVICE_CATEGORIES,
    files.map((name) => JSON.parse(readFileSync(join(folder, name), 'utf8'))),
  )
}

/** Serves the whole device catalogue as one file, so that no page script has to carry it. */
export function deviceCatalog(): Plugin {
  return {
    name: 'device-catalog',
    configureServer(server) {
      // Reading for each request lets an edited file show without a restart of the server.
      server.middlewares.use(`/${address}`, (_, response) => {
        response.setHeader('Content-Type', 'application/json')
        response.end(JSON.stringify(readCatalog()))
      })
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: address, source: JSON.stringify(readCatalog()) })
    },
  }
}
