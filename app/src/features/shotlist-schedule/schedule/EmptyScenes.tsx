/*
 * Tells how many scenes still lack a shot and offers to fill them. Both the number and the work
 * behind the button belong to the caller, who also has to leave the notice out when the count is
 * 0.
 */
import { WandSparkles } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import './EmptyScenes.css'

/** Scenes without a shot can't be planned: after an import that's all of them. */
export function EmptyScenes({ count, onFill }: { count: number; onFill: () => void }) {
  const { t, tPlural } = useTranslation()
  return (
    <div className="empty-scenes">
      <p>
        {tPlural('preproduction.schedule.emptyScenes', count, {
          one: '{count} scene has no shot yet, so it can’t be planned.',
          other: '{count} scenes have no shot yet, so they can’t be planned.',
        })}
      </p>
      <Button icon={WandSparkles} onClick={onFill}>
        {t('preproduction.shots.generate', 'One shot for each empty scene')}
      </Button>
    </div>
  )
}
