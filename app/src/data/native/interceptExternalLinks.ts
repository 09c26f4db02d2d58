import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { parseUrl } from '@/shared/utils/parseUrl'

interface BrowserPlugin {
  open: (options: { url: string }) => Promise<void>
}

async function openOutside(url: string) {
  try {
    const browser = await loadPlugin<BrowserPlugin>('Browser')
    if (!browser) throw new Error('The phone shell has no browser plugin')
    await browser.open({ url })
  } catch {
    window.open(url, '_blank', 'noopener,noreferrer')
  }
}

function handleClick(event: MouseEvent) {
  const href = (event.target as Element | null)?.closest?.('a[href]')?.getAttribute('href') ?? ''
  if (!/^https?:\/\//i.test(href)) return
  // Our own links are known by their host: an address may name it anywhere in its text.
  if (parseUrl(href)?.hostname === location.hostname) return
  event.preventDefault()
  event.stopPropagation()
  void openOutside(href)
}

/** Opens links to other sites in the phone's own browser: here they would take the application's place. */
export function interceptExternalLinks(): () => void {
  if (!isNativePlatform()) return () => {}
  document.addEventListener('click', handleClick, true)
  return () => document.removeEventListener('click', handleClick, true)
}
