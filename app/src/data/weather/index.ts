export { type ForecastDay, forecastText, mapForecastDays } from './forecastDays'
export { isWeather, type WeatherIcon } from './weatherCodes'
