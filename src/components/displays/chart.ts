import { BarChart, FunnelChart, LineChart, PieChart } from 'echarts/charts'
import {
  GridComponent,
  LegendComponent,
  PolarComponent,
  TitleComponent,
  TooltipComponent,
} from 'echarts/components'
import { init, use } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

// Only the parts of the chart library that the screens use, so that the others are not loaded.
use([BarChart, FunnelChart, LineChart, PieChart, CanvasRenderer])
use([GridComponent, LegendComponent, PolarComponent, TitleComponent, TooltipComponent])

interface Series {
  itemStyle?: { color?: unknown; normal?: { color?: unknown } }
  [setting: string]: unknown
}

/** The options of the chart library. In addition, a series may have an array of gradient stops as its color. */
export interface ChartOption {
  series?: Series[]
  [part: string]: unknown
}

const defaultOption = {
  // The chart is drawn again each time its screen is shown. An animation would be repeated each time.
  animation: false,
  grid: { top: '100px', left: '0', right: '0', bottom: '0' },
  tooltip: { trigger: 'axis' },
}

/** A gradient from top to bottom. */
const createGradient = (colorStops: unknown[]) => ({ type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops })

/** Replaces an array of gradient stops by the gradient object that the chart library expects. */
function applyGradient(series: Series): Series {
  const { normal, ...style } = series.itemStyle ?? {}
  if (!Array.isArray(normal?.color)) return series
  return { ...series, itemStyle: { ...style, ...normal, color: createGradient(normal.color) } }
}

/** Draws a chart in an element. Returns a function that removes the chart. */
export function drawChart(element: HTMLElement, option: ChartOption): () => void {
  const chart = init(element)
  chart.setOption({ ...defaultOption, ...option, series: option.series?.map(applyGradient) })
  return () => chart.dispose()
}
