// The state in memory, and how it is loaded and saved.

export {
  appStore,
  getAppState,
  installPersistence,
  replaceAppState,
  type StatePersistence,
  useAppState,
  useAppStateShallow,
  useIsStateLoaded,
} from './appStore'
export { connectStorage } from './connectStorage'
export { isEditFinished } from './finishedEdits'
export { installAppState } from './installAppState'
export { type PlannerPreferences, setPlannerPreference, usePlannerPreferences } from './plannerPreferences'
export { getPreference, setPreferences, usePreference, useUserCurrency, useUserUnits } from './preferences'
export { refuseEdits } from './refuseEdits'
export { isAllSaved, saveStatusStore, useSaveStatus, whenSaved } from './saveStatus'
