/*
 * Checks the services for addresses, hospitals, drives, forecasts and the device's position with
 * the globals they rely on replaced. A test sets what `answers` returns, calls the real functions,
 * and looks at the result or at the requests that went out. The cache of drives lives as long as
 * its module, across tests; only the last test loads its modules anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { forecastText, mapForecastDays } from '@/data/weather'
import { getDeviceLocation } from './deviceLocation'
import { findHospitals } from './findHospitals'
import { geocodeAddress } from './geocodeAddress'
import { formatTravelDuration, getTravelTime } from './travelTimes'

const answers = vi.fn()
beforeEach(() => {
  vi.stubGlobal('navigator', { onLine: true })
  // The backend's configuration is answered here, so `answers` sees and counts only the requests
  // to the services.
  vi.stubGlobal('fetch', (address: string | URL, init?: RequestInit) =>
    String(address).endsWith('/api/config')
      ? Response.json({ backendUrl: 'http://server', anonKey: 'anon' })
      : answers(new URL(address), init),
  )
})
// The reset drops the recorded calls as well as the implementation, so counts start at zero in the
// next test.
afterEach(() => {
  answers.mockReset()
  vi.unstubAllGlobals()
})
const goOffline = () => vi.stubGlobal('navigator', { onLine: false })
const asked = () => answers.mock.calls.map(([url]) => (url as URL).search)

test('the first place of an address search counts, and only with numbers', async () => {
  // Builds a new Response for each call, since a body can be read only once.
  answers.mockImplementation(() => Response.json([{ lat: '54.1', lon: '8.9', city: 'Wittsand' }]))
  expect(await geocodeAddress('Deich 4')).toEqual({
    lat: 54.1,
    lng: 8.9,
    city: 'Wittsand',
    countryCode: '',
    state: '',
    displayName: '',
  })
  expect(asked()).toEqual(['?provider=nominatim&q=Deich+4'])
  // The second place is valid, yet the result is null: a bad first place is not replaced by the
  // next one.
  answers.mockImplementation(() =>
    Response.json([
      { lat: 'x', lon: '8' },
      { lat: '1', lon: '1' },
    ]),
  )
  expect(await geocodeAddress('Deich 5')).toBeNull()
  answers.mockImplementation(() => Response.json({ code: 'not_set_up', message: 'Off' }, { status: 501 }))
  await expect(geocodeAddress('Deich 6')).rejects.toMatchObject({ reason: 'notSetUp', message: 'Off' })
})

test('the five nearest hospitals are offered, each once', async () => {
  // Without a name the field is undefined, which JSON leaves out; that entry at 54.11 must not be
  // offered.
  const at = (lat: number, name?: string) => ({ lat: String(lat), lon: '8.9', name })
  const found = [54.6, 54.5, 54.4, 54.3, 54.2].map((lat) => at(lat, `Klinik ${lat}`))
  answers.mockImplementation(() =>
    Response.json([
      ...found,
      at(54.11),
      at(54.31, 'Klinik 54.3'),
      at(54.1, 'Deichklinik'),
      { ...at(54.101, 'Deichklinik'), street: 'Deich 4', town: '25761 Wittsand', emergency: true },
    ]),
  )
  // The text holds the point itself, so no address search precedes the one request checked below.
  const hospitals = await findHospitals('54.1, 8.9')
  expect(hospitals?.map(({ name }) => name)).toEqual([
    'Deichklinik',
    'Klinik 54.2',
    'Klinik 54.3',
    'Klinik 54.4',
    'Klinik 54.5',
  ])
  // The two entries of this name lie 0.001 degrees apart, about 0.1 km, and are joined: the nearer
  // gives the distance 0, the other its address and emergency room. The second "Klinik 54.3" is
  // about 1.1 km from its namesake, too far to be joined, and is dropped as a repeated name.
  expect(hospitals?.[0]).toMatchObject({
    address: 'Deich 4, 25761 Wittsand',
    phone: '',
    hasEmergencyRoom: true,
    distance: 0,
  })
  expect(asked()).toEqual(['?provider=nominatim-hospitals&latitude=54.1&longitude=8.9'])
})

test('a drive is asked for once, as long as it is among the last 200', async () => {
  answers.mockImplementation(() => Response.json({ durationMinutes: 95, distanceKm: 84.3 }))
  const drive = (lat: number) => getTravelTime({ origin: { lat, lng: 1 }, destination: { lat: 0, lng: 0 } })
  // Fills the cache to its limit with latitudes 0 to 19.9; the repeated drive from 0 is then
  // answered from it.
  for (let lat = 0; lat < 200; lat++) await drive(lat / 10)
  await drive(0)
  expect(asked()).toHaveLength(200)
  // The 201st drive pushes out the oldest entry, which is still that from 0, because reading an
  // entry does not renew its place. Asking for 0 again therefore makes request 202.
  await drive(50)
  await drive(0)
  expect(asked()).toHaveLength(202)
  // An error inside a successful response must throw as well.
  answers.mockImplementation(() => Response.json({ error: 'No route' }))
  await expect(drive(60)).rejects.toThrow('No route')
})

test('offline nothing is asked', async () => {
  goOffline()
  expect(await geocodeAddress('Deich 4')).toBeNull()
  expect(await getTravelTime({ origin: { lat: 70, lng: 1 }, destination: { lat: 1, lng: 1 } })).toBeNull()
  expect(asked()).toEqual([])
})

test('a phone that twice refuses to tell its place is asked for none', async () => {
  const getCurrentPosition = vi.fn()
  const refuse = async () => ({ location: 'denied' })
  const Geolocation = { checkPermissions: refuse, requestPermissions: refuse, getCurrentPosition }
  // The stubbed navigator has no geolocation, so the browser's branch would fail with another
  // message than the one expected here.
  vi.stubGlobal('kvrPhoneShell', { isNativePlatform: () => true, Plugins: { Geolocation } })
  await expect(getDeviceLocation()).rejects.toThrow('Location permission denied')
  expect(getCurrentPosition).not.toHaveBeenCalled()
})

// For 95 minutes, 95 / 60 rounded down gives 1 hour and 95 % 60 leaves 35 minutes.
test.each([
  [45, '45 min'],
  [95, '1h 35m'],
  [120, '2h 0m'],
  [Number.NaN, ''],
])('%d minutes read as %j', (minutes, text) => expect(formatTravelDuration(minutes)).toBe(text))

test('a forecast may lack its wind and moon', () => {
  const daily = {
    time: ['2027-03-01'],
    weathercode: [95],
    temperature_2m_max: [7.4],
    temperature_2m_min: [1.6],
    precipitation_sum: [9],
    sunrise: ['2027-03-01T06:58'],
    sunset: ['2027-03-01T17:48'],
  }
  expect(mapForecastDays({ daily })).toMatchObject([
    { date: '2027-03-01', tempMax: 7.4, windMax: null, moon: null, weather: { icon: 'thunderstorm' } },
  ])
  expect(mapForecastDays(null)).toEqual([])
  const [stormy] = mapForecastDays({ daily: { ...daily, windspeed_10m_max: [40] } })
  const read = (units: 'metric' | 'imperial') => stormy && forecastText(stormy, (_, text) => text, units)
  expect(read('metric')).toContain('2–7 °C · 9 mm · 40 km/h')
  // Conversion comes before rounding: 1.6 °C is 34.9 °F and reads as 35, whereas the rounded 2 °C
  // would give 36.
  expect(read('imperial')).toContain('35–45 °F · 0.35 in · 25 mph')
})

test('the map is asked about a place once a day, also where it knows none, and again after a failure', async () => {
  // Only Date is faked, so real timers keep running for whatever waits on them.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-04T08:00Z') })
  const stored = new Map<string, string>()
  const setItem = (key: string, text: string) => void stored.set(key, text)
  vi.stubGlobal('localStorage', { getItem: (key: string) => stored.get(key) ?? null, setItem })
  answers.mockImplementation(() => Response.json({ code: 'over_request_rate_limit' }, { status: 429 }))
  await expect(geocodeAddress('Hinterm Deich')).rejects.toThrow()
  answers.mockImplementation(() => Response.json([]))
  for (let visit = 0; visit < 3; visit++) expect(await geocodeAddress('Hinterm Deich')).toBeNull()
  // The refusal was not remembered, so the first of the three visits asks again. Its empty answer
  // is remembered as null and serves the other two: two requests in all.
  expect(answers).toHaveBeenCalledTimes(2)
  // 25 hours later the remembered null is too old.
  vi.setSystemTime('2026-05-05T09:00Z')
  await geocodeAddress('Hinterm Deich')
  expect(answers).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})

test('the same drive is asked for once a day, also by a new page, and the last answer stands where there is no other', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-04T08:00Z') })
  const stored = new Map<string, string>()
  const setItem = (key: string, text: string) => void stored.set(key, text)
  vi.stubGlobal('localStorage', { getItem: (key: string) => stored.get(key) ?? null, setItem })
  const ask = async () => {
    // Fresh modules begin with an empty cache, as a new page does, so an earlier answer can come
    // only from the stubbed localStorage.
    vi.resetModules()
    const { findDrive } = await import('./findDrive')
    return findDrive('53.55, 9.99', '54.48, 9.05')
  }
  answers.mockImplementation(() => Response.json({ durationMinutes: 95, distanceKm: 140 }))
  const first = await ask()
  expect(first).toEqual({ value: { durationMinutes: 95, distanceKm: 140 }, at: Date.now() })
  // 23 hours after the first answer it still counts, and its time stays that of the first request.
  vi.setSystemTime('2026-05-05T07:00Z')
  expect(await ask()).toEqual(first)
  expect(answers).toHaveBeenCalledTimes(1)

  vi.setSystemTime('2026-05-05T09:00Z')
  answers.mockImplementation(() => Response.json({ code: 'not_set_up', message: 'Off' }, { status: 501 }))
  // After 25 hours the service is asked and refuses. The old answer returns with its old time, so
  // the failed attempt does not make it look newer.
  expect(await ask()).toEqual(first)
  expect(answers).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
