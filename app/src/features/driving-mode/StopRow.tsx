import type { Translate } from '@/i18n'
import { Badge } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { OpenInMapsButton } from './OpenInMapsButton'
import type { Stop } from './stops'
import { useStopTexts } from './useStopTexts'

interface StopRowProps {
  stop: Stop
  isNext?: boolean
  t: Translate
}

export function StopRow({ stop, isNext, t }: StopRowProps) {
  const { when, name, kind, place } = useStopTexts()(stop)
  return (
    <li className={classNames('drive-stop', isNext && 'is-next')} aria-current={isNext || undefined}>
      <div className="grow">
        <b className="when">{when}</b>
        {isNext && <Badge tone="info">{t('drivingMode.next', 'Next')}</Badge>}
        <span className="name">{name}</span>
        <span className="secondary">{[kind, place].filter(Boolean).join(' · ')}</span>
      </div>
      <OpenInMapsButton mapsUrl={stop.mapsUrl} t={t} />
    </li>
  )
}
