/*
 * Shows the outcome of a package's power figures: total draw and runtime, a sentence on what is
 * lacking, the compatibility tiles and the number of batteries for 10 hours. All figures come from
 * the `summary` that the caller passes in; the device catalogue is looked at only to tell whether
 * it is loaded. A battery that does not fit changes the order: the tiles then come first and the
 * sentence is left out.
 */
import type { ReactNode } from 'react'
import {
  buildBatteryRuntimeSummary,
  describeFigures,
  formatWatts,
  type PowerSummary,
  powerStatuses,
} from '@/data/devices'
import { type Translate, useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { BatteryStrip } from '../BatteryStrip'
import { Button } from '../Button'
import { Popover } from '../Popover'
import { Skeleton } from '../Skeleton'
import { PowerCompatibility } from './PowerCompatibility'
import { RuntimeValue } from './RuntimeValue'
import './PowerResult.css'

/**
 * `batteryNote` shows only together with the number of batteries, so it is left out where that
 * number or the runtime is not known.
 */
interface PowerResultProps {
  summary: PowerSummary
  /** A fact beside the number of batteries, such as how many the gear list has. */
  batteryNote?: ReactNode
  /**
   * Handed on to `PowerCompatibility`, which marks its tiles with it.
   */
  anchor?: string
  /** Further cards below, such as warnings. */
  children?: ReactNode
}

/** The runtime in a sentence, or what has to be chosen for it. */
const runtimeSentence = (
  t: Translate,
  { totalWatts, unknownDraws, battery, runtimeHours, batteriesNeeded }: PowerSummary,
) =>
  buildBatteryRuntimeSummary({
    totalWatt: totalWatts,
    battery: battery?.name,
    runtimeHoursValue: runtimeHours,
    batteriesNeededValue: batteriesNeeded,
    summaryPrompt: unknownDraws.length
      ? t('powerSummary.sentence.unknownDraw', 'Enter the missing draw to see how long a battery lasts.')
      : t('powerSummary.sentence.noDraw', 'Choose a camera to see how long a battery lasts.'),
    needBatterySummary: battery
      ? t('powerSummary.sentence.noCapacity', 'The capacity of this battery is not known.')
      : t('powerSummary.sentence.noBattery', 'Choose a battery to see how long it lasts.'),
    runtimeSummaryTemplate: t(
      'powerSummary.sentence.runtime',
      '{battery} lasts {runtime}. Batteries for 10 hours: {count}.',
    ),
    unlimitedSummaryTemplate: t('powerSummary.sentence.unlimited', '{battery} does not run out.'),
  })

/** What a package draws, how long its battery lasts, and whether that battery can carry it. */
export function PowerResult({ summary, batteryNote, anchor, children }: PowerResultProps) {
  const { t } = useTranslation()
  // Both hooks stand above the early return, as React needs the same hooks in the same order on
  // every render.
  const { deviceCatalog } = useDeviceContext()
  // Until the catalogue is read, every device would seem to draw nothing.
  if (!deviceCatalog) {
    // Three blocks hold the place of the cards, and `aria-busy` tells assistive technology that
    // the content is still coming. `children` wait as well, so no warning appears before the
    // figures.
    return (
      <div className="power-result" aria-busy="true">
        <Skeleton height={74} />
        <Skeleton height={120} />
        <Skeleton height={120} />
      </div>
    )
  }
  const { totalWatts, runtimeHours, batteriesNeeded } = summary
  // Gives the texts on what is estimated and what is missing. Each of them shows only where there
  // is one: the first behind a button beside the total draw, the second below the figures.
  const figures = describeFigures(t, summary)
  // Any value in `misfits` counts, even an empty one; only undefined means that the battery fits.
  // No battery gives undefined too, so the usual order holds then.
  const isMisfit = summary.battery?.misfits !== undefined
  // Built once and placed at one of two spots below, whose conditions exclude each other, so the
  // tiles appear exactly once. The spread brings the three statuses and whether there is a D-Tap.
  const compatibility = (
    <PowerCompatibility
      t={t}
      {...powerStatuses(t, summary)}
      batteryId={summary.battery?.id}
      anchor={anchor}
    />
  )
  // The status paragraph stays in place as the runtime comes and goes; only its class changes.
  // With no runtime it is seen by everybody, and with one it is kept for screen readers. The last
  // card needs both the number and the runtime, since the strip is drawn from the runtime.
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
        {!isMisfit && (
          // Beside the figures it would say the same twice. Screen readers hear there what a choice has changed.
          <p role="status" className={runtimeHours === undefined ? 'power-sentence muted' : 'sr-only'}>
            {runtimeSentence(t, summary)}
          </p>
        )}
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
