import { BellRing } from 'lucide-react'
import { useState } from 'react'
import { financialsOf, readLetterPdf, writeLetter } from '@/core/dunning'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { createArchive } from '@/shared/utils/io/createArchive'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { DunningEntry } from './dunningColumns'

/** Without an address nobody gets it, and without a base rate there is no interest. */
function canBeWritten({ isDue, nextStageIndex, invoice }: DunningEntry): boolean {
  const hasRate = nextStageIndex === 0 || financialsOf(invoice).basiszinssatzCurrent !== null
  return isDue && !!invoice.customerSnapshot?.email && hasRate
}

/** Writes the next letter for each selected invoice, and saves them together. One that fails stops no other. */
export function WriteLetters({
  selected,
  onDone,
}: {
  selected: readonly DunningEntry[]
  onDone: () => void
}) {
  const { t } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const ready = selected.filter(canBeWritten)
  const write = async () => {
    setIsBusy(true)
    const archive = createArchive()
    let [issued, failed] = [0, 0]
    for (const { id, invoice, nextStageIndex } of ready) {
      try {
        const letter = await writeLetter(id, { stage: nextStageIndex ?? 0 })
        const file = letter && (await readLetterPdf(invoice, letter))
        if (!file) continue
        await archive.addFile(file.name, file)
        issued++
      } catch (error) {
        failed++
        reportWarn({ message: 'A letter was not written', error, source: 'WriteLetters' })
      }
    }
    setIsBusy(false)
    const facts = { issued, failed, skipped: selected.length - issued - failed }
    showToast({
      type: failed ? 'warning' : 'success',
      message: t('dunning.bulk.done', '{issued} written, {skipped} skipped, {failed} failed', facts),
    })
    if (issued) await saveFile(await archive.finish(), `${t('dunning.letters.title', 'Reminders')}.zip`)
    onDone()
  }
  return (
    <Button
      icon={BellRing}
      busy={isBusy}
      disabledReason={
        ready.length
          ? undefined
          : t('dunning.bulk.none', 'None of them has a letter due, an e-mail address and a base rate.')
      }
      onClick={() => void write()}
    >
      {t('dunning.bulk.write', 'Write letters')}
    </Button>
  )
}
