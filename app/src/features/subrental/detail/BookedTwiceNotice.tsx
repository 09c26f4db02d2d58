import type { BookedTwice } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'

/** Says which gear of a rental others have, too: somebody has to be called before the day. */
export function BookedTwiceNotice({ clashes }: { clashes: readonly BookedTwice[] }) {
  const { t, locale } = useTranslation()
  const { shortRuns } = useDayFormats()
  if (!clashes.length) return null
  const list = new Intl.ListFormat(locale, { type: 'conjunction' })
  return (
    <Notice tone="warning" title={t('calendar.twice.title', 'Booked twice')}>
      <ul>
        {clashes.map(({ name, days, others }) => (
          <li key={`${name} ${days[0]}`}>
            {t('subrentals.twice', '{gear}, {days}: also for {names}', {
              gear: name,
              days: shortRuns(days),
              names: list.format(others),
            })}
          </li>
        ))}
      </ul>
    </Notice>
  )
}
