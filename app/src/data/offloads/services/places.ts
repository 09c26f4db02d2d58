import { getDesktopCopyBridge, listDesktopVolumes } from '@/data/desktopShell'

/** A card, a drive, or a folder on one: the browser has a handle for it, the desktop shell a path. */
export interface Place {
  readonly kind: 'directory'
  readonly name: string
  /** The path in the desktop shell. */
  readonly path?: string
  getDirectoryHandle(name: string, options?: { create?: boolean }): Promise<Place>
  entries(): { next(): Promise<unknown> }
  isSameEntry(other: Place): Promise<boolean>
  /** The way to another place; null for what doesn't lie in this one. */
  resolve(other: Place): Promise<string[] | null>
}

const notFound = () => new DOMException('Folder not found', 'NotFoundError')

/** A place that the desktop shell names. Its drives are there as long as it lists them: an ejected one may leave a folder. */
export const desktopPlace = (
  path: string,
  name: string,
  isThere = async () => (await listDesktopVolumes()).some((volume) => volume.path === path),
): Place => ({
  kind: 'directory',
  name,
  path,
  async getDirectoryHandle(inner, { create = false } = {}) {
    const innerPath = `${path}/${inner}`
    const open = async () => (await getDesktopCopyBridge()?.openFolder?.(innerPath, create)) === true
    if (!(await isThere()) || !(await open())) throw notFound()
    return desktopPlace(innerPath, inner, isThere)
  },
  entries: () => ({
    async next() {
      if (!(await isThere())) throw notFound()
    },
  }),
  isSameEntry: async (other) => other.path === path,
  resolve: async ({ path: other = '' }) =>
    other === path || other.startsWith(`${path}/`) ? other.slice(path.length).split('/').slice(1) : null,
})
