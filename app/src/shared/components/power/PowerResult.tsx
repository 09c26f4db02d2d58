import type { ReactNode } from 'react'
import { describeFigures, formatWatts, type PowerSummary, powerStatuses } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { BatteryStrip } from '../BatteryStrip'
import { Button } from '../Button'
import { Popover } from '../Popover'
import { Skeleton } from '../Skeleton'
import { PowerCompatibility } from './PowerCompatibility'
import { RuntimeValue } from './RuntimeValue'
import './PowerResult.css'

interface PowerResultProps {
  summary: PowerSummary
  /** A fact beside the number of batteries, such as how many the gear list has. */
  batteryNote?: ReactNode
  anchor?: string
  /** Further cards below, such as warnings. */
  children?: ReactNode
}

/** What a package draws, how long its battery lasts, and whether that battery can carry it. */
export function PowerResult({ summary, batteryNote, anchor, children }: PowerResultProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // Until the catalogue is read, every device would seem to draw nothing.
  if (!deviceCatalog) {
    return (
      <div className="power-result" aria-busy="true">
        <Skeleton height={74} />
        <Skeleton height={120} />
        <Skeleton height={120} />
      </div>
    )
  }
  const { totalWatts, runtimeHours, batteriesNeeded } = summary
  const figures = describeFigures(t, summary)
  const isMisfit = summary.battery?.misfits !== undefined
  const compatibility = (
    <PowerCompatibility
      t={t}
      {...powerStatuses(t, summary)}
      batteryId={summary.battery?.id}
      anchor={anchor}
    />
  )
  return (
    <div className="power-result">
      {isMisfit && compatibility}
      <div className="ui-card">
        <dl className="power-totals">
          <div>
            <dt className="caps">{t('powerSummary.totalDraw', 'Total Draw')}</dt>
            <dd>
              {formatWatts(totalWatts)}
              <small>W</small>
              {figures.estimated && (
                <Popover
                  label={t('powerSummary.estimate', 'estimate')}
                  className="power-estimate"
                  trigger={
                    <Button size="sm" variant="link">
                      {t('powerSummary.estimate', 'estimate')}
                    </Button>
                  }
                >
                  {figures.estimated}
                </Popover>
              )}
            </dd>
          </div>
          <div>
            <dt className="caps">{t('powerSummary.metric.runtime', 'Runtime')}</dt>
            <dd>
              <RuntimeValue hours={runtimeHours} />
            </dd>
          </div>
        </dl>
        {figures.missing && <p className="power-missing">{figures.missing}</p>}
      </div>
      {!isMisfit && compatibility}
      {batteriesNeeded !== undefined && runtimeHours !== undefined && (
        <section className="ui-card power-need">
          <div className="line">
            <h2 className="caps grow">{t('powerSummary.metric.batteryCount', 'Batteries (10h)')}</h2>
            {batteryNote && <span className="muted text-xs">{batteryNote}</span>}
          </div>
          <b>{batteriesNeeded}</b>
          <BatteryStrip runtimeHours={runtimeHours} withHours />
        </section>
      )}
      {children}
    </div>
  )
}
