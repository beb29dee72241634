import type { ContainerRecord } from '../client/records/container'
import { cssLength, isPercentage, type Params, paramForWindow, type Style } from './node-measures'

/** How a container stands among its siblings: their container says how they flow. */
export function containerStyle(
  params: Params,
  within: ContainerRecord['type'],
  windowWidth: number,
): Style {
  const width = paramForWindow(params, 'width', windowWidth)
  const extent = (key: 'width' | 'height', unit: string) => {
    const value = paramForWindow(params, key, windowWidth)
    return isPercentage(value) ? `${value}${unit}` : cssLength(value)
  }
  const padding = (key: 'padding_right' | 'padding_left') => {
    const value = paramForWindow(params, key, windowWidth)
    return value == null ? undefined : `${value}px`
  }
  const isSized = within === 'horizontal_list' || within === 'tiles'
  return {
    ...(isSized && { width: extent('width', '%'), height: extent('height', 'vw') }),
    // What is swiped in a column stays off the one beside it, with room for the ring of a focus.
    ...(isSized && isPercentage(width) && Number(width) < 100 && { '--pm-gutter': '4px' }),
    'padding-right': padding('padding_right'),
    'padding-left': padding('padding_left'),
  }
}

/** How wide that leaves what is in it, where the container around it is so wide inside. */
export function contentWidth(
  params: Params,
  within: ContainerRecord['type'],
  windowWidth: number,
  around: number,
): number {
  const style = containerStyle(params, within, windowWidth)
  const width = style.width ?? ''
  const outside = width.endsWith('%')
    ? (around * Number.parseFloat(width)) / 100
    : width.endsWith('px')
      ? Number.parseFloat(width)
      : around
  const padding = (side: 'left' | 'right') => Number.parseFloat(style[`padding-${side}`] ?? '') || 0
  return Math.max(0, outside - padding('left') - padding('right'))
}
