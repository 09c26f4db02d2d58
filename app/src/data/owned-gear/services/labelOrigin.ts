import { rememberedBackendConfig } from '@/data/backendClient'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

/** The beginning of addresses on labels: where the server says that people open the application. */
export const labelOrigin = (): string => {
  const { publicOrigin } = rememberedBackendConfig() ?? {}
  return publicOrigin?.replace(/\/+$/, '') || getAppOrigin()
}

/** Whether no other device reaches the address. */
export const isOnlyHere = (origin: string): boolean => {
  const name = URL.canParse(origin) ? new URL(origin).hostname : ''
  return !name || /(^|\.)localhost$|^127\.|^\[::1\]$/.test(name)
}
