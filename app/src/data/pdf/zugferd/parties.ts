/*
 * Builds the XML blocks for the two trade parties, sharing the helpers for address, mailbox and
 * tax registration between them. The order of the child elements is part of the format, so new
 * ones can't simply be added at the end.
 */
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { element } from '@/shared/utils/writeXml'

/**
 * Text of nothing but spaces counts as missing.
 */
const has = (text: string | null | undefined): text is string => !!text?.trim()

interface Place {
  street?: string
  postalCode?: string
  city?: string
  countryCode?: string
}

/** The schema wants the postcode first. */
export const postalAddress = ({ street, postalCode, city, countryCode }: Place) =>
  element('ram:PostalTradeAddress', [
    element('ram:PostcodeCode', postalCode),
    element('ram:LineOne', street),
    element('ram:CityName', city),
    element('ram:CountryID', countryCode || 'DE'),
  ])

const mailbox = (email: string | undefined) =>
  element('ram:URIUniversalCommunication', [element('ram:URIID', email, { schemeID: 'EM' })])

/**
 * Only a VAT ID loses its spaces, so "DE 123 456 789" is written as "DE123456789"; a tax number
 * stays as entered.
 */
const registration = (id: string | undefined, schemeID: 'FC' | 'VA') =>
  element('ram:SpecifiedTaxRegistration', [
    element('ram:ID', id?.replace(schemeID === 'VA' ? /\s/g : '', ''), { schemeID }),
  ])

/**
 * Company and contact person stand in for each other: without a company the seller's name is the
 * person, and without a person the contact is the company.
 */
export function sellerParty(seller: PaperSeller, isBasic: boolean) {
  const { companyName, contactPerson, phone, email, steuernummer, ustIdNr } = seller
  // The first number that isn't blank wins, so vereinsregisterNr counts only where
  // handelsregisterNr is missing.
  const register = [seller.handelsregisterNr, seller.vereinsregisterNr].find(has)
  return element('ram:SellerTradeParty', [
    // The schema asks for one identifier, and a tax number alone is none.
    has(register) || has(ustIdNr) ? null : element('ram:ID', steuernummer),
    element('ram:Name', companyName || contactPerson),
    element('ram:SpecifiedLegalOrganization', [element('ram:ID', register)]),
    // The smallest profile knows no contacts.
    has(phone) && has(email) && !isBasic
      ? element('ram:DefinedTradeContact', [
          element('ram:PersonName', contactPerson || companyName),
          element('ram:TelephoneUniversalCommunication', [element('ram:CompleteNumber', phone)]),
          element('ram:EmailURIUniversalCommunication', [element('ram:URIID', email)]),
        ])
      : null,
    postalAddress(seller),
    mailbox(email),
    registration(steuernummer, 'FC'),
    registration(ustIdNr, 'VA'),
  ])
}

/**
 * Unlike the seller, the buyer is written the same way in both profiles and with no registration
 * but the VAT ID.
 */
export const buyerParty = (buyer: CustomerSnapshot) =>
  element('ram:BuyerTradeParty', [
    element('ram:Name', buyer.name),
    postalAddress(buyer),
    mailbox(buyer.email),
    registration(buyer.ustIdNr, 'VA'),
  ])
