/*
 * Shows a bank account number in two forms: as typed while the field has the focus, and grouped
 * once it is left. Each change is searched for an account before it goes to the parent, which
 * holds the value.
 */
import { electronicFormatIBAN, friendlyFormatIBAN, isValidIBAN } from 'ibantools'
import { useState } from 'react'
import { extractBic, extractIban } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { TextField } from './TextField'

interface IbanFieldProps {
  value: string
  onChange: (bank: { iban: string; bic?: string }) => void
  placeholder?: string
  className?: string
}

/** An IBAN, in groups of four. It also finds one in whatever is pasted, with the BIC. */
export function IbanField({ value, onChange, placeholder, className }: IbanFieldProps) {
  const { t } = useTranslation()
  const [isTyping, setIsTyping] = useState(false)
  const iban = electronicFormatIBAN(value) ?? ''
  const read = (text: string) => {
    const account = extractIban(text)
    const bank = extractBic(text)
    // Somebody pasted all that stands below their mails.
    const isMore = account !== '' && account !== electronicFormatIBAN(text)
    // An IBAN typed alone, even with spaces, goes on as text in capitals, and `bic` is left out so
    // that the receiver can tell it from a found one.
    onChange(isMore ? { iban: account, ...(bank && { bic: bank }) } : { iban: text.toUpperCase() })
  }
  // Half an IBAN is no error yet, so the check waits until the field is left.
  const isWrong = !isTyping && iban !== '' && !isValidIBAN(iban)
  return (
    <TextField
      label="IBAN"
      className={className}
      placeholder={placeholder}
      autoComplete="off"
      value={isTyping || isWrong ? value : (friendlyFormatIBAN(iban) ?? '')}
      error={isWrong && t('accounting.issuer.wrongIban', 'This IBAN has a typo. Check it once more.')}
      onFocus={() => setIsTyping(true)}
      onBlur={() => setIsTyping(false)}
      onChange={read}
    />
  )
}
