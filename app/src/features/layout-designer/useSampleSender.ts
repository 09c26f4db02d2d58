/*
 * Builds the sender shown on a sample paper from the issuer and the signature saved in the
 * preferences.
 */
import { useMemo } from 'react'
import { useIssuer } from '@/core/companies'
import { useSingle } from '@/core/records'
import { renderImpressumText } from '@/data/companies'
import { preferences } from '@/data/records/preferences'

/** Whoever designs a layout sees the own business in it. */
export function useSampleSender(language: 'de' | 'en') {
  const issuer = useIssuer()
  const { savedSignature } = useSingle(preferences)
  // Keeps the same object until the issuer, the signature or the language changes. Missing tax
  // numbers and bank details become empty strings, whereas a logo or signature that is null
  // becomes undefined.
  return useMemo(() => {
    const { name, contactPerson, street, postalCode, city, countryCode, email, phone } = issuer
    return {
      seller: {
        companyName: name,
        contactPerson,
        street,
        postalCode,
        city,
        countryCode,
        email,
        phone,
        steuernummer: issuer.steuernummer ?? '',
        ustIdNr: issuer.ustIdNr ?? '',
        iban: issuer.iban ?? '',
        bic: issuer.bic ?? '',
        legalNotice: renderImpressumText(issuer, language),
      },
      accentColor: issuer.accentColor,
      logo: issuer.logo ?? undefined,
      signature: savedSignature ?? undefined,
    }
  }, [issuer, savedSignature, language])
}
