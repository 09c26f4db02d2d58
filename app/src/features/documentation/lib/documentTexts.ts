import { isOfflineCachingOn } from '@/data/offline'
import { appBuildId } from '@/shared/services/config'
import { isFeatureDocument, isGuide, singleFolder, togetherFile } from './documentFiles'

const cacheName = 'kvr-documents'

export const moduleKey = (path: string) => `../../../../../docs/${path}`

const guides = import.meta.glob<string>('../../../../../docs/user/**/*.md', {
  query: '?raw',
  import: 'default',
})

async function fetchFile(address: string): Promise<Response> {
  const response = await fetch(address)
  // Some servers answer a file that is gone with the entry page.
  const isPage = response.headers.get('content-type')?.startsWith('text/html')
  if (!response.ok || isPage) throw new Error(`${address} answered ${response.status}`)
  return response
}

let together: Promise<Record<string, string>> | undefined

/** Documents for developers and operators. They come in one go, and then stay on the device. */
export function loadTogether(): Promise<Record<string, string>> {
  together ??= fetchFile(`/${togetherFile}`).then((response) => response.json())
  // After a failure, the next one who asks tries again.
  together.catch(() => {
    together = undefined
  })
  return together
}

const openCopies = () =>
  isOfflineCachingOn() && typeof caches !== 'undefined' ? caches.open(cacheName).catch(() => null) : null

/** On a full disk nothing is kept, and the document is fetched each time. */
async function keep(copies: Cache, address: string, current: string, response: Response): Promise<void> {
  await copies.put(current, response)
  const isOlder = ({ url }: Request) => !url.endsWith(current)
  const older = (await copies.keys(address, { ignoreSearch: true })).filter(isOlder)
  await Promise.all(older.map((request) => copies.delete(request)))
}

/** Once opened, a document stays on the device. A newer build fetches it anew, when there is a network. */
async function loadAlone(path: string): Promise<string> {
  const address = `/${singleFolder}/${path}`
  const current = `${address}?build=${appBuildId}`
  const copies = await openCopies()
  const held = await copies?.match(current)
  if (held) return held.text()
  try {
    const response = await fetchFile(current)
    if (copies) await keep(copies, address, current, response.clone()).catch(() => {})
    return await response.text()
  } catch (error) {
    const older = await copies?.match(address, { ignoreSearch: true })
    if (older) return older.text()
    throw error
  }
}

/** What fetches the text of a document, by its path in the library; undefined where the build left it out. */
export function findModule(path: string): (() => Promise<string>) | undefined {
  if (isGuide(path)) return guides[moduleKey(path)]
  if (isFeatureDocument(path)) return () => loadAlone(path)
  return async () => (await loadTogether())[path] ?? loadAlone(path)
}
