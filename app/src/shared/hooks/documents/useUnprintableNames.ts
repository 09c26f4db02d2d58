import { unprintableAmong } from '@/data/pdf'
import { useUnprintableWords } from '@/shared/components/sales/useUnprintableWords'
import { showToast } from '@/shared/services/showToast'
import { exportTopic } from './exportFile'

const most = 3
const longest = 40

const shorten = (text: string) => (text.length > longest ? `${text.slice(0, longest).trim()}…` : text)

/** Says of an exported paper which names it lacks letters for: whoever gets it would find gaps. */
export function useUnprintableNames() {
  const unprintableWords = useUnprintableWords()
  return (names: readonly string[]) => {
    const lost = [...new Set(unprintableAmong(names))]
    if (!lost.length) return
    const shown = lost.length > most ? [...lost.slice(0, most), '…'] : lost
    showToast({
      type: 'warning',
      topic: exportTopic,
      duration: 10_000,
      message: unprintableWords(shown.map(shorten)),
    })
  }
}
