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

const townOf = ({ city, town, village, municipality }: NonNullable<FoundPlace['address']>) =>
  city ?? town ?? village ?? municipality

const flatten = ({ lat, lon, display_name, address = {} }: FoundPlace) => ({
  lat,
  lon,
  display_name,
  country_code: address.country_code,
  city: townOf(address),
  state: address.state,
})

const addressService = {
  setting: 'ADDRESS_SEARCH_URL',
  address: 'https://nominatim.openstreetmap.org/search',
  read: readList,
  minutes: 24 * 60,
  pause: 1000,
} as const

/** Finds the places of an address: {q}. */
async function addressSearch(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const query = given.get('q')?.trim().replace(/\s+/g, ' ')
  if (!query || query.length > longestQuery) return wrong('A search needs an address.')
  const answer = await askOutside(
    {
      ...addressService,
      parameters: { q: query, format: 'jsonv2', addressdetails: '1', limit: '5' },
    },
    context,
  )
  if (answer instanceof Response) return answer
  return Response.json(answer.said.map(flatten))
}

interface FoundHospital extends FoundPlace {
  name?: string
  extratags?: Record<string, string | undefined> | null
}

/** What a screen shows: some hospitals are known to have an emergency room, and many say nothing about it. */
const describeHospital = ({ lat, lon, name, display_name, address = {}, extratags }: FoundHospital) => ({
  lat,
  lon,
  name: name || display_name?.split(',')[0],
  street: [address.road, address.house_number].filter(Boolean).join(' '),
  town: [address.postcode, townOf(address)].filter(Boolean).join(' '),
  phone: extratags?.phone ?? extratags?.['contact:phone'],
  emergency: extratags?.emergency === 'yes',
})

/** How far around a place hospitals are looked for, in kilometres: a city has dozens, the countryside none nearby. */
const reaches = [5, 20, 60]
const enoughHospitals = 5
const kilometresPerDegree = 111

/** West, north, east and south of a place, as far as that many kilometres. */
function boxAround(latitude: number, longitude: number, reach: number): string {
  const high = reach / kilometresPerDegree
  const wide = high / Math.max(0.1, Math.cos((latitude * Math.PI) / 180))
  return [longitude - wide, latitude + high, longitude + wide, latitude - high]
    .map((degrees) => degrees.toFixed(3))
    .join(',')
}

/** The hospitals around a place, in no order: {latitude, longitude}. Two decimals will do, as for the weather. */
async function hospitals(given: URLSearchParams, context: FunctionContext): Promise<Response> {
  const latitude = given.get('latitude')
  const longitude = given.get('longitude')
  if (!isWithin(latitude, 90) || !isWithin(longitude, 180))
    return wrong('Hospitals are looked for around a place.')
  let found: FoundHospital[] = []
  for (const reach of reaches) {
    const answer = await askOutside(
      {
        ...addressService,
        parameters: {
          q: '[hospital]', // The brackets ask for a kind of place, not for a name.
          viewbox: boxAround(+Number(latitude).toFixed(2), +Number(longitude).toFixed(2), reach),
          bounded: '1',
          format: 'jsonv2',
          addressdetails: '1',
          extratags: '1',
          limit: '40',
        },
      },
      context,
    )
    if (answer instanceof Response) return answer
    found = answer.said.filter(({ extratags }: FoundHospital) => extratags?.emergency !== 'no')
    if (found.length >= enoughHospitals) break
  }
  return Response.json(found.map(describeHospital))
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
  ['nominatim-hospitals', hospitals],
  ['vies', vatId],
])

/** Asks known services known questions: {provider} and what that one takes. Any address would make it a relay. */
const thirdPartyProxy: EdgeFunction = async (request, context) => {
  const given = new URL(request.url).searchParams
  const ask = providers.get(given.get('provider') ?? '')
  return ask ? ask(given, context) : wrong('There is no such provider.')
}
export default thirdPartyProxy
