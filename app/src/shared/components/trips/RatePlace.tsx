/*
 * Offers a country and, where that has cities listed, a second choice among them. It holds no
 * state: a choice goes out through onChange as country and city together, and the caller passes
 * the new place back in.
 */
import { listPerDiemCountries, rateCityName } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Combobox, Select } from '@/shared/components'

interface RatePlaceProps {
  country: string
  city?: string
  onChange: (place: { country: string; city: string }) => void
}

/** No city has this name, and a list shows nothing for an empty one. */
const elsewhere = '*'

/** Whose per diems count: a country, and one of its cities where that has its own. */
export function RatePlace({ country, city = '', onChange }: RatePlaceProps) {
  const { t, locale } = useTranslation()
  const countries = listPerDiemCountries()
  const nameOf = ({ nameEn, nameDe }: (typeof countries)[number]) => (locale === 'de' ? nameDe : nameEn)
  // The first country is taken by its position, not its code, and stays above the sorted rest, so
  // the list has to begin with it.
  const [germany, ...foreign] = countries.map((place) => ({ value: place.code, label: nameOf(place) }))
  // Sorting in place is fine here, as the rest pattern has made a new array; the list from
  // listPerDiemCountries keeps its order.
  const sorted = foreign.sort((a, b) => a.label.localeCompare(b.label, locale))
  const chosen = countries.find(({ code }) => code === country)
  // A new country clears the city, which belonged to the old one. Picking the same country again
  // is ignored, so its city stays.
  return (
    <div className="rate-place">
      <Combobox
        label={t('timeTracking.trip.country', 'Country')}
        required
        value={country}
        onChange={(next) => next && next !== country && onChange({ country: next, city: '' })}
        options={germany ? [germany, ...sorted] : sorted}
      />
      {chosen?.cities && (
        <Select
          label={t('timeTracking.trip.city', 'City')}
          value={city || elsewhere}
          onChange={(next) => onChange({ country, city: next === elsewhere ? '' : next })}
          options={[
            { value: elsewhere, label: t('timeTracking.trip.elsewhere', 'Elsewhere') },
            ...chosen.cities.map((name) => ({ value: name, label: rateCityName(name, locale) })),
          ]}
        />
      )}
    </div>
  )
}
