import { useTranslation } from '@/i18n'

/** What terms of payment are called: "14 days". */
export function useTermsName() {
  const { t } = useTranslation()
  return (preset: string | undefined): string => {
    const days = /^net(\d+)$/.exec(preset ?? '')?.[1]
    if (days) return t('invoices.terms.inDays', '{days} days', { days })
    return preset === 'custom'
      ? t('invoices.terms.custom', 'Another day')
      : t('invoices.terms.atOnce', 'At once')
  }
}
