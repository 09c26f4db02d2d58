import { elementsNamed, parseXml } from '@/shared/utils/parseXml'
import type { FoundFile } from '../copy/enumerateFiles'
import { c4IdOf, chainFile, generationOf, historyFolder } from '../hash-lists/ascHistory'
import type { HashList } from '../hash-lists/parseHashLists'
import { readMhlFile } from '../hash-lists/readMhlFile'

export interface FoundList {
  path: string
  /** The folder from which its paths count, with "/" at its end; empty for the chosen one. */
  base: string
  /** The generation of a list inside a history; 0 for one that stands alone. */
  generation: number
  /** What the list says; null where it can't be read at all. */
  list: HashList | null
  /** Why it can't be relied on: it was cut off, or changed after it was written. */
  fault: string | null
}

export const isHashList = ({ path }: { path: string }): boolean => /\.(asc)?mhl$/i.test(path)

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/') + 1)
const isInHistory = (path: string) => folderOf(`/${path}`).endsWith(`/${historyFolder}/`)

/** What the chain of each history says of its lists, by their paths. */
async function readChains(files: readonly FoundFile[]): Promise<ReadonlyMap<string, string>> {
  const known = new Map<string, string>()
  for (const { path, handle } of files) {
    if (!isInHistory(path) || !path.endsWith(`/${chainFile}`)) continue
    const { root } = parseXml(await (await handle.getFile()).text())
    for (const { children } of root ? elementsNamed('hashlist', root) : []) {
      const textOf = (name: string) => children.find((child) => child.name === name)?.text.trim()
      const c4 = textOf('c4')
      if (c4) known.set(folderOf(path) + textOf('path'), c4)
    }
  }
  return known
}

/** All hash lists among these files, older generations first. */
export async function findHashLists(files: readonly FoundFile[]): Promise<FoundList[]> {
  const chains = await readChains(files)
  const found: FoundList[] = []
  for (const { path, handle } of files.filter(isHashList)) {
    const isOfHistory = isInHistory(path)
    const folder = folderOf(path)
    const place = {
      path,
      base: isOfHistory ? folder.slice(0, -historyFolder.length - 1) : folder,
      generation: isOfHistory ? generationOf(path.slice(folder.length)) : 0,
    }
    const read = await readMhlFile(handle)
    if (!read.ok) {
      found.push({ ...place, list: null, fault: read.code })
      continue
    }
    const chained = chains.get(path)
    const isChanged =
      chained !== undefined && chained !== (await c4IdOf(await (await handle.getFile()).arrayBuffer()))
    const damage = read.issues.find(({ index }) => index < 0)
    found.push({ ...place, list: read, fault: isChanged ? 'changed' : (damage?.code ?? null) })
  }
  return found.sort((a, b) => a.generation - b.generation)
}
