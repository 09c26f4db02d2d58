import { getSetting, setSetting } from '@/shared/services/settings'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

const settingKey = (linkId: string) => `contracts.link.${linkId}`

/** Where a contract is signed; the page speaks its language. */
export const signingAddress = (token: string, language: string): string =>
  `${getAppOrigin()}/sign/${token}?lang=${language}`

/** The server can't tell the token again: only the device that made the link can copy it later. */
export const keepLinkToken = (linkId: string, token: string | null): boolean =>
  setSetting(settingKey(linkId), token)

export const readLinkToken = (linkId: string): string | null =>
  getSetting<string | null>(settingKey(linkId), null)
