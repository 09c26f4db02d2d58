import { useTranslation } from '@/i18n'
import { OnDemand } from '@/shared/components/OnDemand'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { useWaitingSet } from './useWaitingSet'

const ScannedSetNotice = lazyWithRetry(() => import('./ScannedSetNotice'), {
  componentName: 'ScannedSetNotice',
})

/** Only a person gives a scanned set up: it waits also where its notice can't be loaded. */
export function WaitingSet() {
  const { t } = useTranslation()
  const { id, forget } = useWaitingSet()
  return (
    id && (
      <OnDemand label={t('items.edit.gearSet', 'Gear set')}>
        <ScannedSetNotice id={id} onClose={forget} />
      </OnDemand>
    )
  )
}
