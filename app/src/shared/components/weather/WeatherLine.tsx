import {
  Cloud,
  CloudDrizzle,
  CloudFog,
  CloudLightning,
  CloudRain,
  CloudSnow,
  CloudSun,
  Sun,
} from 'lucide-react'
import { type ForecastDay, forecastText, type WeatherIcon } from '@/data/weather'
import { useTranslation } from '@/i18n'
import type { IconComponent } from '../Button'
import './WeatherLine.css'

const icons: Record<WeatherIcon, IconComponent> = {
  sun: Sun,
  'cloud-sun': CloudSun,
  cloud: Cloud,
  fog: CloudFog,
  drizzle: CloudDrizzle,
  rain: CloudRain,
  snow: CloudSnow,
  thunderstorm: CloudLightning,
}

/** The forecast of a day in one line. */
export function WeatherLine({ day }: { day: ForecastDay }) {
  const { t } = useTranslation()
  const Icon = icons[day.weather.icon]
  return (
    <span className="weather-line" data-testid="brief-weather-line">
      <Icon />
      <span>
        {forecastText(day, t)}
        {day.moon && ` · ${day.moon(t)}`}
      </span>
    </span>
  )
}
