/*
 * Shows the base rates by half-year, newest first, and takes new ones through a small form. What
 * is typed stays in local state until it is submitted; then it goes to the model, which turns it
 * into a patch of the stored settings and comes back with a new history. The issuer's country
 * decides how much appears: nothing, the explanation alone, or the explanation with list and form.
 */
import { useState } from 'react'
import { useIssuer } from '@/core/companies'
import { halfYearOf, knowsLateInterest, lateInterestOf, newRateSince } from '@/data/dunning'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Notice } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { OldRateNotice } from '@/shared/components/dunning'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { formatPercent, formatQuantity, readQuantity } from '@/shared/utils/quantity'
import type { DunningSettingsModel } from './useDunningSettingsModel'
import './BaseRateCard.css'

/** Default interest follows from this rate. Each half-year keeps its own. */
export function BaseRateCard({ model }: { model: DunningSettingsModel }) {
  const { t, locale } = useTranslation()
  const today = useToday()
  const { currentRate, asOf, history } = model.config
  const { countryCode } = useIssuer()
  const texts: Readonly<Record<string, string>> = {
    DE: t(
      'dunning.settings.baseRateText',
      'The Bundesbank sets it each January and July. Default interest is 9 points above it for businesses, 5 for private persons.',
    ),
    AT: t(
      'dunning.settings.baseRateAustria',
      'The Oesterreichische Nationalbank announces it. What holds on 1 January and 1 July counts for the half-year. Default interest is 9.2 points above it for businesses; private persons owe 4%.',
    ),
    CH: t(
      'dunning.settings.baseRateSwitzerland',
      'Default interest in Switzerland is 5%, without a base rate.',
    ),
  }
  // The day starts at the half-year of today, while the rate starts empty, so the button stays
  // disabled until a number is read.
  const [typed, setTyped] = useState<{ rate: number | null; from: string }>({
    rate: null,
    from: halfYearOf(today),
  })
  const since = newRateSince({ basiszinssatzCurrent: currentRate, basiszinssatzAsOf: asOf }, today)
  // Days are compared as ISO text, which sorts like the calendar. With a current rate from
  // 2026-01-01, an entry from 2025-07-01 joins the history alone, while one from 2026-01-01 or
  // 2026-07-01 becomes the current rate too. Without a current rate the first entry becomes it.
  const add = () => {
    const { rate, from } = typed
    // Compared with null, as a rate of 0 is a real one and must get through.
    if (rate === null || !from) return
    // A rate of earlier years, entered later, is not the current one.
    if (!asOf || from >= asOf) model.commitCurrentRate(rate, from)
    else model.addHistory({ rate, effectiveFrom: from })
    setTyped({ rate: null, from: halfYearOf(today) })
  }
  // The early returns stand below the hooks, since React needs the same hooks in the same order on
  // each render.
  if (!knowsLateInterest(countryCode)) return null
  const title = t('dunning.settings.baseRate', 'Base rate')
  const text =
    texts[countryCode] ??
    t(
      'dunning.settings.baseRateUnion',
      'It is the reference rate of your central bank on 1 January and 1 July, in the euro area that of the ECB. Businesses owe at least 8 points more; the law of your country may grant more.',
    )
  // Where interest is not measured from a base rate there is nothing to enter, so the text stands
  // alone.
  if (!lateInterestOf(countryCode).isAboveBase) return <SettingsCard title={title} text={text} />
  return (
    <SettingsCard title={title} text={text}>
      {currentRate === null && (
        <Notice tone="warning">
          {t('dunning.settings.noRate', 'Without it you can send payment reminders only.')}
        </Notice>
      )}
      {since && <OldRateNotice since={since} />}
      {history.toReversed().map((entry) => (
        <SettingsRow
          key={entry.effectiveFrom}
          title={t('dunning.settings.since', 'From {date}', { date: formatDate(entry.effectiveFrom) })}
        >
          <b>{formatPercent(entry.rate, locale)}</b>
          <DeleteButton
            label={t('dunning.settings.deleteRate', 'Delete the rate from {date}', {
              date: formatDate(entry.effectiveFrom),
            })}
            onDelete={() => model.removeHistory(entry)}
          />
        </SettingsRow>
      ))}
      <form
        className="dunning-rate"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          add()
        }}
      >
        <DayField
          label={t('dunning.settings.from', 'From')}
          value={typed.from}
          onChange={(from) => setTyped((before) => ({ ...before, from }))}
        />
        <AmountField
          label={t('dunning.settings.rate', 'Rate')}
          suffix="%"
          value={typed.rate}
          read={readRate}
          format={formatQuantity}
          onChange={(rate) => setTyped((before) => ({ ...before, rate }))}
        />
        <Button type="submit" disabled={typed.rate === null || !typed.from}>
          {t('dunning.settings.addRate', 'Add rate')}
        </Button>
      </form>
    </SettingsCard>
  )
}

/** Reads a rate that may be negative: the base rate was below zero for years. */
function readRate(text: string, locale: string): number | undefined {
  // Takes a hyphen, a true minus sign or an en dash, since keyboards and pasted text differ.
  const isNegative = /^\s*[-−–]/.test(text)
  // The sign is cut off before reading and put back after it: for -0.88 the reader gets 0.88, and
  // the result is negated.
  const rate = readQuantity(text.replace(/^\s*[-−–]/, ''), locale)
  // Unreadable text is passed on as undefined; negating it would give NaN.
  if (rate === undefined) return undefined
  if (isNegative) return -rate
  return rate
}
