import { defaultRegion } from '@common/holidays'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Locale, Translate } from '@/i18n'

const germanStates: Readonly<Record<string, string>> = {
  bw: 'Baden-Württemberg',
  by: 'Bavaria',
  be: 'Berlin',
  bb: 'Brandenburg',
  hb: 'Bremen',
  hh: 'Hamburg',
  he: 'Hesse',
  mv: 'Mecklenburg-Western Pomerania',
  ni: 'Lower Saxony',
  nw: 'North Rhine-Westphalia',
  rp: 'Rhineland-Palatinate',
  sl: 'Saarland',
  sn: 'Saxony',
  st: 'Saxony-Anhalt',
  sh: 'Schleswig-Holstein',
  th: 'Thuringia',
}
const otherCountries = ['at', 'ch', 'it', 'fr', 'uk', 'es', 'us']

/**
 * "de-by" as timesheets store it; the everyday code of the United Kingdom is not the standard's. An agreement of another
 * country counts with the holidays there.
 */
export function placeOfRegion(
  region: string,
  { country: ruledBy }: { country?: string } = {},
): { country: string; holidayState: string | null } {
  const [code = ''] = region.toUpperCase().split('-')
  const country = code === 'UK' ? 'GB' : code
  if (ruledBy && ruledBy !== country) return { country: ruledBy, holidayState: null }
  return { country, holidayState: region.includes('-') ? region.toUpperCase() : null }
}

/** The region whose public holidays a timesheet has, as "de-by"; "" where it names none. */
export const regionOfSheet = ({
  country = '',
  conditions,
}: Pick<TimesheetProject, 'country' | 'conditions'>): string =>
  (conditions?.holidayState || (country === 'GB' ? 'uk' : country)).toLowerCase()

/** The region of a country in two letters. Of Germany, and of those without known holidays, it is the usual one. */
export function regionOfCountry(country: string): string {
  const code = country === 'GB' ? 'uk' : country.toLowerCase()
  return otherCountries.includes(code) ? code : defaultRegion
}

/** The regions whose holidays are known, the German states first. */
export function calendarRegions(t: Translate, locale: Locale) {
  const names = new Intl.DisplayNames(locale, { type: 'region' })
  // The code for holidays is the everyday one; the standard's is "GB".
  const countryName = (code: string) => names.of(code === 'uk' ? 'GB' : code.toUpperCase()) ?? code
  const germany = countryName('de')
  const states = Object.entries(germanStates)
    .map(([state, name]) => ({
      value: `de-${state}`,
      label: t(`settings.region.states.${state}`, name),
      keywords: germany,
    }))
    .sort((a, b) => a.label.localeCompare(b.label, locale))
  return [
    ...states,
    { value: 'de', label: t('settings.region.national', 'Germany, national holidays only') },
    ...otherCountries.map((code) => ({ value: code, label: countryName(code) })),
  ]
}
