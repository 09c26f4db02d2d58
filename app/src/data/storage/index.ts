// Settings that belong to a person rather than a project.

export { getAppSetting, type PutAppSettingResult, putAppSetting } from './appSettingsDb'
export {
  importUserSettings,
  readUserSettings,
  rescueUserSettings,
  restoreUserSettings,
} from './backedUpSettings'
export { createUserSetting } from './userSetting'
