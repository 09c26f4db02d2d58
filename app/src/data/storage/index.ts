export { getAppSetting, type PutAppSettingResult, putAppSetting } from './appSettingsDb'
