export { DayForecastLine, WeatherSource } from './DayForecastLine'
export { WeatherLine } from './WeatherLine'
