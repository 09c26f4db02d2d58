import { loadBackendConfig } from '@/data/backendClient'
import { eventBus } from '@/shared/services/eventBus'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

declare module '@/shared/services/eventBus' {
  interface AppEvents {
    /** The phone shell was opened with this address by the captcha's page. */
    'captcha:answered': { url: string }
  }
}

interface CaptchaWidget {
  render: (
    place: HTMLElement,
    options: {
      sitekey: string
      appearance: 'interaction-only'
      callback: (token: string) => void
      'error-callback': (code?: string) => boolean
      'timeout-callback': () => void
    },
  ) => string
  remove: (id: string) => void
}

const scriptAddress = 'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit'
const longestLoadMs = 20_000
const longestAnswerMs = 120_000

const failure = (reason: string) => new Error(`Captcha failed: ${reason}`)

/** Rejects after a while; a person may have closed the page that was to answer. */
function withinTime<T>(ms: number, work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout>
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(failure('timeout')), ms)
  })
  return Promise.race([work, limit]).finally(() => clearTimeout(timer))
}

let loading: Promise<CaptchaWidget> | undefined

function loadWidget(): Promise<CaptchaWidget> {
  loading ??= withinTime(
    longestLoadMs,
    new Promise<CaptchaWidget>((resolve, reject) => {
      const script = document.createElement('script')
      script.src = scriptAddress
      script.onload = () => {
        const { turnstile } = window as { turnstile?: CaptchaWidget }
        if (turnstile) resolve(turnstile)
        else reject(failure('render'))
      }
      script.onerror = () => reject(failure('network'))
      document.head.append(script)
    }),
  ).catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return loading
}

/** Shows itself only where the person has something to do. */
async function askHere(sitekey: string): Promise<string> {
  const widget = await loadWidget()
  const place = document.createElement('div')
  place.className = 'ui-captcha'
  // A press outside an open dialog would close it.
  const dialogs = document.querySelectorAll('.ui-dialog')
  ;(dialogs[dialogs.length - 1] ?? document.body).append(place)
  let id: string | undefined
  try {
    return await withinTime(
      longestAnswerMs,
      new Promise<string>((resolve, reject) => {
        id = widget.render(place, {
          sitekey,
          appearance: 'interaction-only',
          callback: resolve,
          'error-callback': (code = 'error') => {
            reject(failure(code))
            return true
          },
          'timeout-callback': () => reject(failure('timeout')),
        })
      }),
    )
  } finally {
    if (id) widget.remove(id)
    place.remove()
  }
}

interface BrowserPlugin {
  open: (options: { url: string }) => Promise<void>
  close: () => Promise<void>
}

/** The phone shell's own page is no place for the widget: a page of the application's site asks, and answers by link. */
async function askInBrowser(): Promise<string> {
  const browser = await loadPlugin<BrowserPlugin>('Browser')
  if (!browser) throw failure('render')
  const nonce = crypto.randomUUID()
  let stop = () => {}
  const answer = new Promise<string>((resolve, reject) => {
    stop = eventBus.subscribe('captcha:answered', ({ url }) => {
      const parameters = new URL(url).searchParams
      if (parameters.get('s') !== nonce) return // An older question, or somebody else's.
      const token = parameters.get('token')
      if (token) resolve(token)
      else reject(failure(parameters.get('error') ?? 'error'))
    })
  })
  try {
    await browser.open({ url: `${getAppOrigin()}/turnstile.html?s=${nonce}` })
    return await withinTime(longestAnswerMs, answer)
  } finally {
    stop()
    browser.close().catch(() => {}) // The person has closed it.
  }
}

/** Proves to the server that a person is there; undefined where it does not ask for that. */
export async function getCaptchaToken(): Promise<string | undefined> {
  const siteKey = (await loadBackendConfig())?.captchaSiteKey
  if (!siteKey) return undefined
  return isNativePlatform() ? askInBrowser() : askHere(siteKey)
}
