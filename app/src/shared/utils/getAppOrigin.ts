import { config } from '@/shared/services/config'

/** Scheme, host and port under which others reach the application; a phone shell's own page has another. */
export const getAppOrigin = (): string =>
  config.publicOrigin?.replace(/\/+$/, '') ?? (typeof location === 'undefined' ? '' : location.origin)
