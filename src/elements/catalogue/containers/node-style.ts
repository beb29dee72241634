import type { ContainerRecord, NodeParams, NodeRecord } from '../../../client/records/container'

type Style = Record<string, string | undefined>

/** From this window width on, a node's measures for the desktop count. */
const DESKTOP = 481
/** What nodes leave free beside and below them. */
const GAP = 8

/**
 * How large a node is. A plain number is a share of the main container's width, also for heights, so
 * that pictures keep their shape; while that width is not known, the browser works it out.
 */
export class NodeStyleCalculator {
  private readonly params: NodeParams

  constructor(
    private readonly windowWidth: number,
    private readonly mainWidth: number,
    private readonly node: NodeRecord,
    private readonly container: Pick<ContainerRecord, 'type'>,
  ) {
    this.params = node.params ?? {}
  }

  getSizeParam(name: 'width' | 'height') {
    const onDesktop = this.windowWidth >= DESKTOP && this.params[`desktop_${name}`]
    return onDesktop || this.params[name]
  }

  isConstantSizeParam(value: unknown): boolean {
    return !/^\d+(\.\d+)?$/.test(String(value ?? ''))
  }

  getNodeParam(name: 'box_shadow' | 'border_radius'): string {
    return this.params[name] || 'initial'
  }

  getNodeWidth(less = 0, unit = '%') {
    return this.extent('width', less, unit)
  }

  getNodeHeight(less = 0, unit = '%') {
    return this.extent('height', less, unit)
  }

  calculateNodeStyle(): Style {
    const { right_space = 0 } = this.params
    if (this.container.type !== 'horizontal_list')
      return {
        ...this.calculateNodeInnerStyle(),
        width: this.getNodeWidth(GAP),
        height: this.getNodeHeight(GAP, 'vw'),
      }
    const width = this.getNodeWidth()
    const inRow = { ...this.calculateNodeInnerStyle(), 'margin-right': `${right_space || 0}px` }
    return this.node.type === 'product'
      ? { ...inRow, width: '210px', 'min-width': '180px', 'max-width': width, height: 'auto' }
      : { ...inRow, width, height: this.getNodeHeight(right_space || 0) }
  }

  calculateNodeInnerStyle(): Style {
    return {
      'box-shadow': this.getNodeParam('box_shadow'),
      'border-radius': this.getNodeParam('border_radius'),
    }
  }

  private extent(name: 'width' | 'height', less: number, unit: string): string | undefined {
    const value = this.getSizeParam(name)
    if (this.isConstantSizeParam(value)) return value == null ? undefined : String(value)
    if (!this.mainWidth) return `calc(${value}${unit} - ${less}px)`
    return `${(this.mainWidth * Number(value)) / 100 - less}px`
  }
}
