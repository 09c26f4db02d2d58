import { isTimeZone } from '@common/isTimeZone'

/** What Windows calls the zones in which most people shoot: "Eastern Standard Time" also in summer. */
const windowsZones: Readonly<Record<string, string>> = {
  'AUS Eastern': 'Australia/Sydney',
  Arabian: 'Asia/Dubai',
  Atlantic: 'America/Halifax',
  Central: 'America/Chicago',
  'Central Europe': 'Europe/Budapest',
  'Central European': 'Europe/Warsaw',
  China: 'Asia/Shanghai',
  'E. Europe': 'Europe/Chisinau',
  'E. South America': 'America/Sao_Paulo',
  Eastern: 'America/New_York',
  Egypt: 'Africa/Cairo',
  FLE: 'Europe/Helsinki',
  GMT: 'Europe/London',
  GTB: 'Europe/Athens',
  Greenwich: 'Atlantic/Reykjavik',
  India: 'Asia/Kolkata',
  Israel: 'Asia/Jerusalem',
  Korea: 'Asia/Seoul',
  Morocco: 'Africa/Casablanca',
  Mountain: 'America/Denver',
  'New Zealand': 'Pacific/Auckland',
  Pacific: 'America/Los_Angeles',
  Romance: 'Europe/Paris',
  Russian: 'Europe/Moscow',
  'SE Asia': 'Asia/Bangkok',
  Singapore: 'Asia/Singapore',
  'South Africa': 'Africa/Johannesburg',
  Tokyo: 'Asia/Tokyo',
  Turkey: 'Europe/Istanbul',
  'W. Europe': 'Europe/Berlin',
}

/** The name that browsers know for one of other programs: "W. Europe Standard Time", "/example.org/Europe/Berlin". */
export function zoneCalled(name: string): string {
  if (isTimeZone(name)) return name
  const [, region = ''] = /^(.+) Standard Time$/.exec(name) ?? []
  const [path = ''] = /\w+\/\w+$/.exec(name) ?? []
  return (Object.hasOwn(windowsZones, region) && windowsZones[region]) || (isTimeZone(path) ? path : name)
}
