/*
 * Gives both sentences at once, keyed by the reason in `isAway`. Its type leaves out null and
 * undefined, so make sure that there is a reason before looking one up.
 */
import type { Issuer } from '@/data/companies'
import { useTranslation } from '@/i18n'

/** Why a paper waits for what the business says of itself. */
export function useAwayWords(): Readonly<Record<NonNullable<Issuer['isAway']>, string>> {
  const { t } = useTranslation()
  return {
    locked: t(
      'accounting.issuer.locked',
      'Your business details wait for your encryption password. Papers without them would lack your account number.',
    ),
    arriving: t(
      'accounting.issuer.arriving',
      'Your business details aren’t on this device yet. They come as soon as the server can be reached.',
    ),
  }
}
