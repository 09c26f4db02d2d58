import type { Issuer } from '@/data/companies'
import type { ContractParty } from '@/data/records/contracts'

/** A business as contracts name it. */
export function partyOfIssuer(issuer: Issuer): ContractParty {
  const { name: company, contactPerson, street, postalCode: zip, city, countryCode, email, phone } = issuer
  return {
    name: contactPerson || company,
    company: contactPerson && contactPerson !== company ? company : '',
    street,
    zip,
    city,
    country: countryCode,
    email,
    phone,
    taxId: issuer.ustIdNr || issuer.steuernummer || '',
  }
}
