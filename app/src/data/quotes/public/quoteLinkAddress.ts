import { getAppOrigin } from '@/shared/utils/getAppOrigin'

/** Where the customer reads and answers the quote; the page speaks its language. */
export const quoteLinkAddress = (token: string, language: 'de' | 'en' = 'de'): string =>
  `${getAppOrigin()}/q/${token}?lang=${language}`
