// Forecasts, in the words and signs that screens show.

export { type ForecastDay, forecastText, mapForecastDays } from './forecastDays'
export { isWeather, type WeatherIcon } from './weatherCodes'
