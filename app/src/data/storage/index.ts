export { getAppSetting, type PutAppSettingResult, putAppSetting } from './appSettingsDb'
export {
  importUserSettings,
  readUserSettings,
  rescueUserSettings,
  restoreUserSettings,
} from './backedUpSettings'
export { createUserSetting } from './userSetting'
