import { withdrawalTexts } from './withdrawalTexts'

/** Whom a consumer writes to. */
export interface LegalSeller {
  name?: string
  /** The address in one line. */
  address?: string
  email?: string
  phone?: string | undefined
  /** Two letters. */
  countryCode?: string | undefined
}

export interface FilledWithdrawalTexts {
  widerrufsbelehrung: string
  musterWiderrufsformular: string
}

/** The notice and its form with the seller's data. All gaps are filled at once: what stands in a name is no gap. */
export function renderWiderrufsbelehrung(
  seller: LegalSeller | null | undefined,
  language: 'de' | 'en' = 'de',
): FilledWithdrawalTexts {
  if (!seller || typeof seller !== 'object') {
    throw new Error(
      language === 'en'
        ? 'renderWiderrufsbelehrung: seller required'
        : 'renderWiderrufsbelehrung: seller is required',
    )
  }
  const { name = '', address = '', email = '', phone = '' } = seller
  if (language === 'de' && !(name && address && email))
    throw new Error('renderWiderrufsbelehrung: seller.name, seller.address, and seller.email are required')
  const values: Record<string, string> = { NAME: name, ADDRESS: address, PHONE: phone, EMAIL: email }
  const fill = (text: string) =>
    (phone.trim() ? text : text.replace(/, (?:Telefon|telephone) \{PHONE\}/g, '')).replace(
      /\{(NAME|ADDRESS|PHONE|EMAIL)\}/g,
      (_, gap: string) => values[gap] ?? '',
    )
  const { notice, form } = withdrawalTexts[language]
  return { widerrufsbelehrung: fill(notice), musterWiderrufsformular: fill(form) }
}
