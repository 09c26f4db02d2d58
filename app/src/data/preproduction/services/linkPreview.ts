import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService } from '@/shared/services/imageStorageService'

export interface LinkPreview {
  title: string
  thumbnailUrl: string
}

export interface LinkMetadata {
  embedType: 'youtube' | 'vimeo' | 'page'
  thumbnailUrl: string
  linkTitle: string
  linkDomain: string
}

const patience = 12_000

/** Asks the server about a link. Without an account nobody does, and the link shows what its address says. */
async function ask(provider: 'noembed' | 'thumbnail', url: string): Promise<Response | null> {
  try {
    const { fetchFunction, getAuthHeaders } = await import('@/data/auth')
    if (!(await getAuthHeaders())) return null
    const response = await fetchFunction('link-preview', { params: { provider, url }, timeout: patience })
    return response.ok ? response : null
  } catch {
    return null // Offline or too slow: a link works without its picture.
  }
}

export async function fetchLinkPreview(address: string): Promise<LinkPreview | null> {
  const response = await ask('noembed', address)
  const reply = (await response?.json().catch(() => null)) as Record<string, unknown> | null
  if (!reply || reply.error) return null
  const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
  return { title: textOf(reply.title), thumbnailUrl: textOf(reply.thumbnail_url) }
}

/** The video that an address of the two usual players shows. */
function findVideo({ hostname, pathname, searchParams }: URL): {
  embedType: LinkMetadata['embedType']
  id: string
} {
  const host = hostname.replace(/^(www|m)\./, '')
  const [, first = '', second = ''] = pathname.split('/')
  const known = (id: string | null) => (id && /^[\w-]{6,20}$/.test(id) ? id : '')
  if (host === 'youtu.be') return { embedType: 'youtube', id: known(first) }
  if (host === 'youtube.com' || host === 'youtube-nocookie.com') {
    return {
      embedType: 'youtube',
      id: known(['embed', 'shorts', 'live'].includes(first) ? second : searchParams.get('v')),
    }
  }
  return { embedType: host === 'vimeo.com' || host === 'player.vimeo.com' ? 'vimeo' : 'page', id: '' }
}

/** What a link on a moodboard shows. Its picture is only an address here: `uploadLinkThumbnail` keeps a copy. */
export async function resolveLinkMetadata(address: string): Promise<LinkMetadata> {
  const url = new URL(address)
  const { embedType, id } = findVideo(url)
  const linkDomain = url.hostname.replace(/^www\./, '')
  const preview = await fetchLinkPreview(address)
  const fallback =
    embedType === 'youtube' && id
      ? `YouTube Video (${id})`
      : embedType === 'vimeo'
        ? 'Vimeo Video'
        : linkDomain
  return {
    embedType,
    linkDomain,
    linkTitle: preview?.title || fallback,
    thumbnailUrl:
      embedType === 'youtube' && id
        ? `https://img.youtube.com/vi/${id}/hqdefault.jpg`
        : (preview?.thumbnailUrl ?? ''),
  }
}

/** Keeps a copy of a link's picture among the project's own, so that opening a board asks no other server. */
export async function uploadLinkThumbnail(address: string): Promise<string> {
  const response = address ? await ask('thumbnail', address) : null
  if (!response) return ''
  try {
    const picture = await compressImageToWebp(await response.blob(), { maxBytes: 200_000, maxEdge: 640 })
    return await imageStorageService.saveImage(picture)
  } catch {
    return '' // The link keeps its title.
  }
}
