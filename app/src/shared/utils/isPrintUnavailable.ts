import { isNativePlatform } from '@/shared/services/native'

/** The phone shell's page has a print function that does nothing. */
export const isPrintUnavailable = (): boolean =>
  isNativePlatform() || typeof window === 'undefined' || typeof window.print !== 'function'
