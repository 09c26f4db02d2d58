export { useRangeSelection as useDeviceSelection } from '@/shared/hooks/ui/useRangeSelection'
