/*
 * Turns a card's standing into a format verdict, and verdict and card into the sentence shown as
 * title. The first function reduces the standing to safe, one-copy or unsafe; the hook returns a
 * function that words it in the current language.
 */
import type { CardVerdict } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import type { CardStanding } from '../cards/cardState'
import type { CardWithState } from '../cards/useDayCards'

/** Whether a card can be formatted, by all of its copies. */
export function verdictOfStanding(standing: CardStanding): CardVerdict {
  if (standing === 'safe') return 'safe'
  // These three standings share one verdict, and the titles below tell them apart again. Whatever
  // is not named here counts as unsafe, so a new standing starts out on the cautious side.
  const isCopied = standing === 'reported' || standing === 'one-copy' || standing === 'same-files'
  return isCopied ? 'one-copy' : 'unsafe'
}

export function useVerdictTitle(): (verdict: CardVerdict, current: CardWithState) => string {
  const { t } = useTranslation()
  return (verdict, { card: { cardLabel: card }, standing, sameFilesAs: other = '' }) => {
    if (verdict === 'unsafe') return t('dataManagement.verdict.unsafe', 'Don’t format {card}', { card })
    if (verdict === 'safe') return t('dataManagement.verdict.safe', '{card} can be formatted', { card })
    if (standing === 'same-files')
      return t('dataManagement.card.sameFiles', 'Has the same files as {card}', { card: other })
    if (standing === 'reported') return t('offshoot.copied', '{card} is copied', { card })
    return t('dataManagement.card.oneCopy', 'One copy only')
  }
}
