// Copies the embedded database to the PostgreSQL server that DATABASE_URL names. Stop the server first.
import { run } from './setup.mjs'

run(process.execPath, ['backend/dist/moveDatabase.js'])
