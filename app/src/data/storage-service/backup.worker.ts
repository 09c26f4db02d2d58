import { expose } from 'comlink'
import { getErrorReports } from '@/shared/services/logger'
import * as jobs from './backupJobs'

expose({ ...jobs, getErrorReports })
