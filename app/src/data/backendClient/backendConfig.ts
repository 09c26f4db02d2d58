import { config } from '@/shared/services/config'
import { getSetting, setSetting } from '@/shared/services/settings'

export interface BackendConfig {
  backendUrl: string
  /** Names the application, not a person: everybody may know it. */
  anonKey: string
  /** Where people open the application; mails lead there. */
  publicOrigin?: string
  /** The captcha's key, where the backend asks for one. */
  captchaSiteKey?: string
  /** Whether the server's operator sells accessories. */
  takesOrders?: boolean
  /** Whether the server sends mails; otherwise they stay on it, where its operator reads them. */
  sendsMails?: boolean
  /** Whether only those can create an account who were invited to a project. */
  closesSignUp?: boolean
}

/** Where the backend's functions are called. */
export const functionsAddress = ({ backendUrl }: BackendConfig): string =>
  config.functionsUrl ?? `${backendUrl}/functions/v1`

const settingKey = 'backend.config'
const longestWait = 5000

const built = ({ backendUrl, backendAnonKey, publicOrigin, captchaSiteKey }: typeof config) =>
  backendUrl && backendAnonKey
    ? {
        backendUrl,
        anonKey: backendAnonKey,
        ...(publicOrigin && { publicOrigin }),
        ...(captchaSiteKey && { captchaSiteKey }),
      }
    : null

const isConfig = (value: unknown): value is BackendConfig => {
  const { backendUrl, anonKey } = (value ?? {}) as Partial<BackendConfig>
  return typeof backendUrl === 'string' && URL.canParse(backendUrl) && typeof anonKey === 'string'
}

/** The backend's settings without any request: from the build, or what the server said last. */
export function rememberedBackendConfig(): BackendConfig | null {
  const remembered = getSetting<unknown>(settingKey, null)
  return built(config) ?? (isConfig(remembered) ? remembered : null)
}

let known: BackendConfig | undefined

/** Build settings, else what the server of these pages says, else what it said last. */
export async function loadBackendConfig(): Promise<BackendConfig | null> {
  const given = built(config) ?? known
  if (given) return given
  try {
    const answer = await fetch('/api/config', { signal: AbortSignal.timeout(longestWait) })
    const value: unknown = answer.ok ? await answer.json() : null
    if (!isConfig(value)) return rememberedBackendConfig()
    known = value
    setSetting(settingKey, value)
    return value
  } catch {
    return rememberedBackendConfig() // Offline, or a plain web server that knows no backend.
  }
}
