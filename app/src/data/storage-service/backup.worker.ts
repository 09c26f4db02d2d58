import { expose } from 'comlink'
import { getErrorReports } from '@/shared/services/logger'
import { closeAllDatabases } from '@/shared/services/storageNames'
import * as jobs from './backupJobs'

/** Closes the connection: in WebKit one that ends with its worker goes on blocking the deletion of its database. */
async function finish() {
  await closeAllDatabases()
  return getErrorReports()
}

expose({ ...jobs, finish })
