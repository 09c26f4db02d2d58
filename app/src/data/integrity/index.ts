export * from './dataIntegrityService'
