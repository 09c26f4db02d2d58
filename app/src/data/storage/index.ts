export { getAppSetting, type PutAppSettingResult, putAppSetting } from './appSettingsDb'
export { importUserSettings, readUserSettings, restoreUserSettings } from './backedUpSettings'
export { createUserSetting } from './userSetting'
