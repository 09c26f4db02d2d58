/*
 * Gathers the Markdown files under `docs/` and delivers them in three ways: a virtual module with
 * the list and the area titles, one JSON file with texts that are fetched together, and a file
 * each for the rest. All three start from `readDocuments`, which reads the disk anew on every
 * call. The development server answers requests with the same functions that a build uses to write
 * its assets, and drawings are filled in only at that last step.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'
import { writeDeviceList } from '../src/data/devices/writeDeviceList.ts'
import {
  isFetchedAlone,
  isGuide,
  singleFolder,
  togetherFile,
} from '../src/features/documentation/lib/documentFiles.ts'
import { type FeatureArea, listDocuments } from '../src/features/documentation/lib/listDocuments.ts'
import { readCatalog } from './deviceCatalog.ts'
import { withDrawings } from './drawings.ts'
import { findOperator } from './operator.ts'
import { nameOperator } from './operatorInDocuments.ts'

const folder = fileURLToPath(new URL('../../docs/', import.meta.url))
const listName = 'virtual:documents'
/** This document is written from the device catalogue by each build, and by no person. */
const deviceList = 'features/device-library/master-stock-device-library.md'

function readDocuments(): Map<string, string> {
  // Keys are paths below `docs/` with forward slashes on every system. The check for
  // `node_modules/` relies on that, so it has to come after the replacement.
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && entry.name.endsWith('.md'))
    .map((entry) => relative(folder, join(entry.parentPath, entry.name)).replaceAll('\\', '/'))
    .filter((path) => !path.includes('node_modules/'))
    .sort()
  const texts = new Map(files.map((path) => [path, readFileSync(join(folder, path), 'utf8')]))
  // Setting the list last makes it replace a file of the same path on disk, and adds it where
  // there is none.
  return nameOperator(texts, findOperator()).set(deviceList, writeDeviceList(readCatalog()))
}

function readAreas(): FeatureArea[] {
  const file = join(folder, 'features/areas.json')
  // Without this file there are simply no areas and no titles.
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : []
}

/** Guides for users belong to the application's own files, each as a module. */
function sortByDelivery(texts: ReadonlyMap<string, string>) {
  const others = [...texts].filter(([path]) => !isGuide(path))
  return {
    together: others.filter(([path, text]) => !isFetchedAlone(path, text)),
    single: others.filter(([path, text]) => isFetchedAlone(path, text)),
  }
}

/** Joins documents into one file that holds their texts by path. */
async function bundleTexts(texts: readonly [string, string][]): Promise<string> {
  // The drawings of all documents are awaited together; `Promise.all` keeps the order of the
  // texts, whichever finishes first.
  const drawn = texts.map(async ([path, text]) => [path, await withDrawings(path, text)])
  return JSON.stringify(Object.fromEntries(await Promise.all(drawn)))
}

/** Lists the documents for the viewer, and serves those that are no part of its script. */
export function documents(): Plugin {
  // By Rollup's convention the leading null character marks a virtual id, which other plugins then
  // leave alone.
  const id = `\0${listName}`
  return {
    name: 'documents',
    resolveId: (name) => (name === listName ? id : null),
    load(name) {
      if (name !== id) return null
      const areas = readAreas()
      const titles = Object.fromEntries(areas.map(({ area, title }) => [area, title]))
      return [
        `export const documents = ${JSON.stringify(listDocuments(readDocuments(), areas))}`,
        `export const areaTitles = ${JSON.stringify(titles)}`,
      ].join('\n')
    },
    configureServer({ middlewares, moduleGraph, watcher, ws }) {
      watcher.add(folder)
      watcher.on('all', (_, file) => {
        // The watcher reports changes in the whole project, not just in the folder added above.
        if (!file.startsWith(folder) || !file.endsWith('.md')) return
        const list = moduleGraph.getModuleById(id)
        // The list is absent until a page has asked for it. Invalidating must come before the
        // reload, or the page would get the cached list again.
        if (list) moduleGraph.invalidateModule(list)
        ws.send({ type: 'full-reload' })
      })
      middlewares.use(`/${togetherFile}`, (_, response, next) => {
        response.setHeader('Content-Type', 'application/json')
        // `next` as the second argument passes a failed drawing on to the server's error handling.
        bundleTexts(sortByDelivery(readDocuments()).together).then((text) => response.end(text), next)
      })
      middlewares.use(`/${singleFolder}`, ({ url = '' }, response, next) => {
        // `/features/a%20b.md?x=1` becomes `features/a b.md`, the form that the map's keys have.
        const path = decodeURIComponent(url.replace(/^\/|\?.*/g, ''))
        const text = readDocuments().get(path)
        // The comparison with `undefined` keeps an empty document at 200; an unknown path gets 404
        // and an empty body.
        response.statusCode = text === undefined ? 404 : 200
        response.setHeader('Content-Type', 'text/markdown; charset=utf-8')
        withDrawings(path, text ?? '').then((drawn) => response.end(drawn), next)
      })
    },
    async generateBundle() {
      const { together, single } = sortByDelivery(readDocuments())
      // An arrow function, so that `this` remains the plugin's context.
      const emit = (fileName: string, source: string) => this.emitFile({ type: 'asset', fileName, source })
      emit(togetherFile, await bundleTexts(together))
      for (const [path, text] of single) emit(`${singleFolder}/${path}`, await withDrawings(path, text))
    },
  }
}
