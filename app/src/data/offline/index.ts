// Which files the device keeps to open without a network.

export { blockPrecacheRegistration, precacheWorker } from './offlineCacheControl'
export { isOfflineCachingOn, setOfflineCaching } from './offlineModePreference'
