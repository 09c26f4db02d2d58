export {
  appStore,
  getAppState,
  installPersistence,
  type RecordChange,
  replaceAppState,
  type StatePersistence,
  useAppState,
  useAppStateShallow,
  useIsStateLoaded,
  type WriteOptions,
  writeAppState,
} from './appStore'
export { getCollection, putRecord, removeRecord, setCollection, useCollection } from './collections'
export { connectStorage } from './connectStorage'
export { installAppState } from './installAppState'
export {
  getPlannerPreferences,
  type PlannerPreferences,
  setPlannerPreference,
  usePlannerPreferences,
} from './plannerPreferences'
export { getPreference, setPreferences, usePreference } from './preferences'
export { saveStatusStore, useSaveStatus } from './saveStatus'
