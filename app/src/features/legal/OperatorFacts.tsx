/*
 * Shows the name, address and contact of whoever runs the installation, or a warning where
 * getOperator gives nothing. Name, address and email are shown for each operator; the telephone
 * only where there is one. With isWhole, the facts on representation, register and VAT follow.
 */
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { getOperator } from '@/shared/services/operator'
import { callLink } from '@/shared/utils/phoneLinks'

/** Who runs this installation and how to reach them; says so where nobody is named. */
export function OperatorFacts({ isWhole = false }: { isWhole?: boolean }) {
  const { t } = useTranslation()
  const operator = getOperator()
  if (!operator) {
    return (
      <Notice tone="warning">
        {t('legal.noOperator', 'This installation names no operator. Ask whoever gave you its address.')}
      </Notice>
    )
  }
  const { name, address, email, phone, representedBy, register, vatId } = operator
  // Pairs of label and value; those without a value drop out here. If only vatId is set, one line
  // remains, and if none is set, the paragraph is left out as well.
  const facts = [
    [t('legal.operator.representedBy', 'Represented by'), representedBy],
    [t('legal.operator.register', 'Register'), register],
    [t('legal.operator.vatId', 'VAT number'), vatId],
  ].filter(([, fact]) => fact)
  return (
    <>
      <address>
        <b>{name}</b>
        {address.map((line) => (
          <div key={line}>{line}</div>
        ))}
      </address>
      <p>
        {t('legal.operator.email', 'Email')}: <a href={`mailto:${email}`}>{email}</a>
        {phone && (
          <>
            <br />
            {t('legal.operator.phone', 'Telephone')}: <a href={callLink(phone)}>{phone}</a>
          </>
        )}
      </p>
      {isWhole && facts.length > 0 && (
        <p>
          {facts.map(([label, fact]) => (
            <span key={label} className="block">
              {label}: {fact}
            </span>
          ))}
        </p>
      )}
    </>
  )
}
