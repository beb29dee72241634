import type { ContainerRecord } from '../client/records/container'
import {
  cssLength,
  isPercentNumber,
  type LayoutParams,
  phoneOrDesktopParam,
  type Style,
} from './node-measures'

/**
 * The size and padding of a container, which is a block of a page that the store has arranged. Its own width
 * and height count only if the container around it, of the type `parentType`, is a row or tiles.
 */
export function containerStyle(
  params: LayoutParams,
  parentType: ContainerRecord['type'],
  windowWidth: number,
): Style {
  const width = phoneOrDesktopParam(params, 'width', windowWidth)
  const size = (key: 'width' | 'height', unit: string) => {
    const value = phoneOrDesktopParam(params, key, windowWidth)
    return isPercentNumber(value) ? `${value}${unit}` : cssLength(value)
  }
  const padding = (key: 'padding_right' | 'padding_left') => {
    const value = phoneOrDesktopParam(params, key, windowWidth)
    return value == null ? undefined : `${value}px`
  }
  const isSized = parentType === 'horizontal_list' || parentType === 'tiles'
  return {
    ...(isSized && { width: size('width', '%'), height: size('height', 'vw') }),
    // A row that can be swiped extends by `--pm-gutter` beyond its container, into the page's margin. Beside a
    // narrow container is another container, so there the row extends by only 4 px, enough for a focus ring.
    ...(isSized && isPercentNumber(width) && Number(width) < 100 && { '--pm-gutter': '4px' }),
    'padding-right': padding('padding_right'),
    'padding-left': padding('padding_left'),
  }
}

/** The width in px for a container's content. A container's width in percent is a part of `availableWidth`. */
export function contentWidth(
  params: LayoutParams,
  parentType: ContainerRecord['type'],
  windowWidth: number,
  availableWidth: number,
): number {
  const style = containerStyle(params, parentType, windowWidth)
  const width = style.width ?? ''
  const ownWidth = width.endsWith('%')
    ? (availableWidth * Number.parseFloat(width)) / 100
    : width.endsWith('px')
      ? Number.parseFloat(width)
      : availableWidth
  const padding = (side: 'left' | 'right') => Number.parseFloat(style[`padding-${side}`] ?? '') || 0
  return Math.max(0, ownWidth - padding('left') - padding('right'))
}
