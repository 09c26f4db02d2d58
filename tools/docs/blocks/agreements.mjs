// agreements: the collective agreements that come with the application.
import { literalOf, readCode, table } from '../code.mjs'
import { filesBelow } from '../files.mjs'

const countries = new Intl.DisplayNames('en', { type: 'region' })

export default () =>
  table(
    ['Agreement', 'Country', 'Hours before overtime'],
    filesBelow('app/src/data/time-tracking/agreements', /\.ts$/)
      .map((file) => literalOf(readCode(file).declared.get('agreement').node.init))
      .map(({ name, country, standardDailyHours, standardWeeklyHours }) => [
        name,
        countries.of(country),
        [
          standardDailyHours && `${standardDailyHours} a day`,
          standardWeeklyHours && `${standardWeeklyHours} a week`,
        ]
          .filter(Boolean)
          .join(', '),
      ])
      .sort(([a, x], [b, y]) => x.localeCompare(y, 'en') || a.localeCompare(b, 'en')),
  )
