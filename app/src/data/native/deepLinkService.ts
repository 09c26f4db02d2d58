import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { parseUrl } from '@/shared/utils/parseUrl'
import { createListenerSlot, type ListenerHandle } from './pluginListener'

interface AppPlugin {
  addListener: (event: 'appUrlOpen', listener: (link: { url: string }) => void) => Promise<ListenerHandle>
  /** The link that started the application. */
  getLaunchUrl?: () => Promise<{ url?: string } | undefined>
}

const ownScheme = 'kelvora:'
const slot = createListenerSlot()

/**
 * The place in the application that a link means, such as "/calendar" for "kelvora://calendar" or for that page of the
 * application's site; null for anything else. Links are written by anybody.
 */
export function pathOfDeepLink(link: string): string | null {
  const url = parseUrl(link)
  if (!url) return null
  const { protocol, host, pathname, search, hash, origin } = url
  let path: string
  if (protocol === ownScheme) path = `/${host}${pathname}`
  else if (origin === new URL(getAppOrigin()).origin) path = pathname
  else return null
  // "//host" and "/\host" would lead to another site.
  return /^\/(?![/\\])/.test(path) ? path + search + hash : null
}

/** Opens the place that a link names, also the one with which the application was started. */
export const deepLinkService = {
  async initialise(navigate: (path: string) => void): Promise<() => void> {
    const open = (url: string) => {
      const { protocol, host } = parseUrl(url) ?? {}
      if (protocol === ownScheme && host === 'turnstile') return eventBus.publish('captcha:answered', { url })
      const path = pathOfDeepLink(url)
      if (path) navigate(path)
    }
    try {
      const app = await loadPlugin<AppPlugin>('App')
      await slot.replace(() => app?.addListener('appUrlOpen', ({ url }) => open(url)))
      const launched = await app?.getLaunchUrl?.()
      if (launched?.url) open(launched.url)
    } catch (error) {
      reportWarn({ message: 'Failed to initialize deep links', error, source: 'deepLinkService' })
    }
    return () => void slot.clear()
  },
}
