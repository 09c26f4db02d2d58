import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

export function FiledNotice({ ticket }: { ticket: string | null }) {
  const { t } = useTranslation()
  return (
    <Notice tone="success" title={t('accounting.elster.submit.done', 'The tax office has it')}>
      {ticket && t('accounting.elster.submit.ticket', 'Transfer ticket {ticket}', { ticket })}
    </Notice>
  )
}
