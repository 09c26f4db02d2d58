export { TooltipLayer as default } from '@/shared/components/TooltipLayer'
