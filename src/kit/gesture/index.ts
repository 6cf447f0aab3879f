export type { GestureOptions, Move, Point } from './attach'
export { useDragSort } from './useDragSort'
export type { Cell, DragSortOptions } from './useDragSort'
export { useGesture, vLongPress } from './useGesture'
