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

// Only the parts that the screens draw with.
use([BarChart, FunnelChart, LineChart, PieChart, CanvasRenderer])
use([GridComponent, LegendComponent, PolarComponent, TitleComponent, TooltipComponent])

interface Series {
  itemStyle?: { color?: unknown; normal?: { color?: unknown } }
  [setting: string]: unknown
}

/** A chart as the library describes it. A colour may be given as the stops of a gradient. */
export interface ChartOption {
  series?: Series[]
  [part: string]: unknown
}

const base = {
  // A chart is drawn again whenever its screen comes back: it must not grow each time.
  animation: false,
  grid: { top: '100px', left: '0', right: '0', bottom: '0' },
  tooltip: { trigger: 'axis' },
}

/** From the top down. */
const gradient = (colorStops: unknown[]) => ({ type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops })

function withGradient(series: Series): Series {
  const { normal, ...style } = series.itemStyle ?? {}
  if (!Array.isArray(normal?.color)) return series
  return { ...series, itemStyle: { ...style, ...normal, color: gradient(normal.color) } }
}

/** Draws a chart on an element; gives the function that ends it. */
export function drawChart(element: HTMLElement, option: ChartOption): () => void {
  const chart = init(element)
  chart.setOption({ ...base, ...option, series: option.series?.map(withGradient) })
  return () => chart.dispose()
}
