import { validateRecipients } from '@common/mail/recipients'
import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'

const areAddresses = (text: string): boolean => {
  try {
    return validateRecipients([text], '').length > 0
  } catch {
    return false // it throws for what is no address
  }
}

/** Lets a mail leave only with an address. The field says what is wrong with it once somebody has tried to send. */
export function useRecipientCheck(to: string) {
  const { t } = useTranslation()
  const ref = useRef<HTMLInputElement>(null)
  const [wasTried, setWasTried] = useState(false)
  const fault = !to.trim()
    ? t('mails.fault.nobody', 'Enter who gets the mail.')
    : areAddresses(to)
      ? undefined
      : t('mails.fault.recipients', 'Check the addresses: 10 in each field, parted by commas.')
  /** Answers whether the mail can leave, and leads to the field where it can't. */
  const check = (): boolean => {
    setWasTried(true)
    if (fault) ref.current?.focus()
    return !fault
  }
  return { check, field: { ref, error: wasTried ? fault : undefined } }
}
