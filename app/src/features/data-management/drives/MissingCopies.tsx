import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { useDayCards } from '../cards/useDayCards'
import type { StepProps } from '../wizard/stepProps'
import { folderKey } from './driveFolders'

/**
 * Says which cards of the day were copied to a drive that doesn't have their folders. It may be another one with the same
 * name: once the folders are made there, nobody sees that any more.
 */
export function MissingCopies({ offload }: Pick<StepProps, 'offload'>) {
  const { t } = useTranslation()
  const { dataProject, day, online, folderOf } = offload
  const cards = useDayCards(dataProject, day)
  return online.map(({ handleId, label, missing }) => {
    const lost = cards.filter(({ card, drives }) => {
      const folder = folderOf(card.id)
      return drives.get(handleId) === 'whole' && folder && missing?.includes(folderKey(folder))
    })
    return (
      lost.length > 0 && (
        <Notice
          key={handleId}
          tone="warning"
          title={t('dataManagement.drives.lacks', 'Not on {drive}: {cards}', {
            drive: label,
            cards: lost.map(({ card }) => card.cardLabel).join(', '),
          })}
        >
          {t(
            'dataManagement.drives.lacksWhy',
            'They were copied to it. If this is another drive, or it was erased, remove it here and add it anew.',
          )}
        </Notice>
      )
    )
  })
}
