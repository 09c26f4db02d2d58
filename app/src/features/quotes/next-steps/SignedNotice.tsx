import { useEffect, useState } from 'react'
import { removeSignature, signatureOf } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'

/** A quote that the customer has signed, but that is not sent yet: it changes only without the signature. */
export function SignedNotice({ quote }: { quote: Quote }) {
  const { id, signatureEnvelope } = quote
  const { t } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  const [stands, setStands] = useState(true)
  useEffect(() => {
    let isGone = false
    void signatureOf(quote).then((fitting) => !isGone && setStands(!!fitting))
    return () => {
      isGone = true
    }
  }, [quote])
  if (signatureEnvelope?.status !== 'signed') return null
  const { signerName: name = '', signedAt } = signatureEnvelope
  const remove = t('quoteSteps.sign.remove', 'Remove signature')
  return (
    <>
      <Notice
        title={t('quoteSteps.sign.signedBy', 'Signed by {name}, {date}', {
          name,
          date: formatDate(signedAt),
        })}
        actions={<Button onClick={() => setIsAsking(true)}>{remove}</Button>}
      >
        {stands
          ? t('quoteSteps.sign.locked', 'To change the quote, remove the signature first.')
          : t(
              'quoteSteps.sign.outdated',
              'Another device has changed the quote since. The signature no longer counts: remove it, and have the quote signed again.',
            )}
      </Notice>
      <ConfirmDialog
        isOpen={isAsking}
        isBinding
        title={remove}
        message={t(
          'quoteSteps.sign.removeText',
          '{name} signed this quote as it is. Without the signature you can change it, and it has to be signed again.',
          { name },
        )}
        confirmText={remove}
        onConfirm={() => {
          removeSignature(id)
          setIsAsking(false)
        }}
        onCancel={() => setIsAsking(false)}
      />
    </>
  )
}
