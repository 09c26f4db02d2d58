export { clearServiceWorkersAndCaches } from './serviceWorkerCaches'
