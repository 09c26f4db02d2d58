export { blockPrecacheRegistration, precacheWorker } from './offlineCacheControl'
export { isOfflineCachingOn, setOfflineCaching } from './offlineModePreference'
