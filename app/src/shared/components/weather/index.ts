export { DayForecastLine, WeatherSource } from './DayForecastLine'
export { laterNote, oldForecastNote } from './forecastNotes'
export { useDayForecast } from './useDayForecast'
export { WeatherLine } from './WeatherLine'
