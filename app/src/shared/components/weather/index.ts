export { DayForecastLine, WeatherSource } from './DayForecastLine'
export { useDayForecast } from './useDayForecast'
export { WeatherLine } from './WeatherLine'
