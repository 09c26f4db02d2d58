import type { CardVerdict } from '@/data/offloads'
import { useTranslation } from '@/i18n'

export function useVerdictTitle(): (verdict: CardVerdict, card: string) => string {
  const { t } = useTranslation()
  return (verdict, card) => {
    switch (verdict) {
      case 'safe':
        return t('dataManagement.verdict.safe', '{card} can be formatted', { card })
      case 'one-copy':
        return t('dataManagement.card.oneCopy', 'One copy only')
      case 'unsafe':
        return t('dataManagement.verdict.unsafe', 'Don’t format {card}', { card })
    }
  }
}
