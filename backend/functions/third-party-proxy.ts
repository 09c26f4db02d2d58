import { type Admits, type EdgeFunction, type FunctionContext, refuse } from '../src/functions/edgeFunction'
import { askOutside } from '../src/functions/outsideServices'

export const admits: Admits = 'anybody'
export const method = 'GET'

const daily = [
  'weathercode',
  'temperature_2m_max',
  'temperature_2m_min',
  'precipitation_sum',
  'windspeed_10m_max',
  'sunrise',
  'sunset',
]
const longestForecast = 16
const longestQuery = 300

const isWithin = (text: string | null, limit: number) =>
  /^-?\d{1,3}(\.\d+)?$/.test(text ?? '') && Math.abs(Number(text)) <= limit

/** With an error status these services say nothing, whatever comes along. */
const whenGood =
  <Answer>(read: (body: unknown) => Answer | undefined) =>
  (body: unknown, status: number) =>
    status < 300 ? read(body) : undefined

/** Most of them answer a list of things; anything else is a failure of theirs. */
const readList = whenGood((body) =>
  Array.isArray(body) && body.every((entry) => entry && typeof entry === 'object') ? body : undefined,
)

const readForecast = whenGood((body) => {
  const { daily } = (body ?? {}) as { daily?: { time?: unknown } | null }
  return Array.isArray(daily?.time) && daily.time.length ? body : undefined
})

const readVerdict = whenGood((body) => {
  const { valid } = (body ?? {}) as { valid?: unknown }
  return typeof valid === 'boolean' ? { valid } : undefined
})

const wrong = (message: string) => refuse(400, 'validation_failed', message)

/** The days of a place: {latitude, longitude, forecast_days}. Two decimals are about a kilometre, which will do. */
async function forecast(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const latitude = given.get('latitude')
  const longitude = given.get('longitude')
  const days = Number(given.get('forecast_days') ?? 7)
  if (!isWithin(latitude, 90) || !isWithin(longitude, 180)) return wrong('A forecast needs a place.')
  if (!Number.isInteger(days) || days < 1 || days > longestForecast)
    return wrong(`A forecast covers 1 to ${longestForecast} days.`)
  const answer = await askOutside(
    {
      setting: 'FORECAST_URL',
      address: 'https://api.open-meteo.com/v1/forecast',
      parameters: {
        latitude: Number(latitude).toFixed(2),
        longitude: Number(longitude).toFixed(2),
        forecast_days: String(days),
        daily: daily.join(','),
        timezone: 'auto', // Days begin at midnight of the place; the service's own default is Greenwich.
      },
      read: readForecast,
      minutes: 30,
    },
    context,
  )
  return answer instanceof Response ? answer : Response.json(answer.said)
}

interface FoundPlace {
  lat?: string
  lon?: string
  display_name?: string
  address?: Record<string, string | undefined>
}

const flatten = ({ lat, lon, display_name, address = {} }: FoundPlace) => ({
  lat,
  lon,
  display_name,
  country_code: address.country_code,
  city: address.city ?? address.town ?? address.village ?? address.municipality,
  state: address.state,
})

/** Finds the places of an address: {q}. */
async function addressSearch(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const query = given.get('q')?.trim().replace(/\s+/g, ' ')
  if (!query || query.length > longestQuery) return wrong('A search needs an address.')
  const answer = await askOutside(
    {
      setting: 'ADDRESS_SEARCH_URL',
      address: 'https://nominatim.openstreetmap.org/search',
      parameters: { q: query, format: 'jsonv2', addressdetails: '1', limit: '5' },
      read: readList,
      minutes: 24 * 60,
      pause: 1000,
    },
    context,
  )
  if (answer instanceof Response) return answer
  return Response.json(answer.said.map(flatten))
}

interface FoundHoliday {
  startDate?: string
  nationwide?: boolean
  subdivisions?: { code?: string }[]
}

/** The public holidays of a country in a year: {country, year}, each with the regions that keep it. */
async function holidays(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const country = given.get('country') ?? ''
  const year = given.get('year') ?? ''
  if (!/^[A-Z]{2}$/.test(country) || !/^20\d\d$/.test(year))
    return wrong('Holidays need a country and a year.')
  const answer = await askOutside(
    {
      setting: 'HOLIDAYS_URL',
      address: 'https://openholidaysapi.org/PublicHolidays',
      parameters: {
        countryIsoCode: country,
        validFrom: `${year}-01-01`,
        validTo: `${year}-12-31`,
        languageIsoCode: 'EN',
      },
      read: readList,
      minutes: 24 * 60,
    },
    context,
  )
  if (answer instanceof Response) return answer
  const found: FoundHoliday[] = answer.said
  return Response.json(
    found.map(({ startDate, nationwide, subdivisions = [] }) => ({
      date: startDate,
      regions: nationwide ? null : subdivisions.map(({ code }) => code),
    })),
  )
}

/** Whether a VAT id exists: {country, number}. No answer is another thing than "no". */
async function vatId(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const countryCode = given.get('country') ?? ''
  const vatNumber = given.get('number') ?? ''
  if (!/^[A-Z]{2}$/.test(countryCode) || !/^[0-9A-Z+*]{2,12}$/.test(vatNumber))
    return wrong('A VAT id has a country and a number.')
  const answer = await askOutside(
    {
      setting: 'VAT_CHECK_URL',
      address: 'https://ec.europa.eu/taxation_customs/vies/rest-api/check-vat-number',
      init: {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ countryCode, vatNumber }),
      },
      read: readVerdict,
      minutes: 0,
    },
    context,
  )
  return answer instanceof Response ? answer : Response.json(answer.said)
}

const providers = new Map([
  ['openholidays', holidays],
  ['open-meteo', forecast],
  ['nominatim', addressSearch],
  ['vies', vatId],
])

/** Asks known services known questions: {provider} and what that one takes. Any address would make it a relay. */
const thirdPartyProxy: EdgeFunction = async (request, context) => {
  const given = new URL(request.url).searchParams
  const ask = providers.get(given.get('provider') ?? '')
  return ask ? ask(given, context) : wrong('There is no such provider.')
}
export default thirdPartyProxy
