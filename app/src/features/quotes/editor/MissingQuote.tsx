import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { MissingRecord } from '@/shared/components/MissingRecord'

export function MissingQuote() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <MissingRecord
      title={t('quotes.editor.missing', 'This quote is not here')}
      description={t(
        'quotes.editor.missingText',
        'It was deleted, or belongs to another account. One that was written on another device may still be on its way.',
      )}
      action={{
        label: t('quotes.list.all', 'All quotes'),
        onClick: () => void navigate('/accounting/quotes'),
      }}
    />
  )
}
