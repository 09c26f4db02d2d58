import { useTranslation } from '@/i18n'

/** Says that a paper has no letters for something of its customer, whose name would be missing on it. */
export function useUnprintableWords() {
  const { t } = useTranslation()
  return (names: readonly string[]): string =>
    t('invoices.doubt.unprintable', 'The paper has no letters for {names}. Write it in Latin letters.', {
      names: names.join(', '),
    })
}
