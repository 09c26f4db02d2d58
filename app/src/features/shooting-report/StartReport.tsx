import { ClipboardPen } from 'lucide-react'
import { use, useState } from 'react'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { NewDayDialog, type NewDayDialogProps } from './NewDayDialog'
import { onlyYouText, startTodayText } from './startWords'

/** A project without a shooting day yet: today is what most people come for. */
export function StartReport({ today, onStart }: Pick<NewDayDialogProps, 'today' | 'onStart'>) {
  const { t } = useTranslation()
  const [isChoosing, setIsChoosing] = useState(false)
  // Reports are their writer's own: there may be many.
  if (use(ReadOnly)) {
    return (
      <EmptyState
        icon={ClipboardPen}
        title={t('dailyReport.reader.title', 'Reports come as a link')}
        description={t(
          'dailyReport.reader.text',
          'Whoever writes them sends it to you. They can’t be read here.',
        )}
      />
    )
  }
  return (
    <>
      <EmptyState
        icon={ClipboardPen}
        title={t('dailyReport.empty.title', 'No report yet')}
        description={[
          t(
            'dailyReport.empty.text',
            'Cameras and crew come from the project, cards from Data Management. What is left are your notes.',
          ),
          onlyYouText(t),
        ].join(' ')}
        action={{
          edits: true,
          label: startTodayText(t),
          onClick: () => onStart(today),
        }}
      >
        <button type="button" data-edits className="ui-button" onClick={() => setIsChoosing(true)}>
          {t('dailyReport.empty.other', 'Another day')}
        </button>
      </EmptyState>
      {isChoosing && <NewDayDialog {...{ today, onStart }} days={[]} onClose={() => setIsChoosing(false)} />}
    </>
  )
}
