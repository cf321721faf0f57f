/** What users also call stencils, by package or by package and name. */
export const stencilWords: Record<string, string> = {
  'qzgraph.arrows': 'arrow стрелка стрелки указатель',
  'qzgraph.flowchart': 'flowchart блок-схема алгоритм',
  'qzgraph.flowchart.decision': 'if condition branch условие ветвление проверка',
  'qzgraph.flowchart.process': 'step action действие операция шаг',
  'qzgraph.flowchart.terminator': 'start end begin stop',
  'qzgraph.flowchart.data': 'input output ввод вывод',
  'qzgraph.flowchart.database': 'storage бд хранилище',
  'qzgraph.basic.star': 'favorite rating избранное рейтинг',
  'qzgraph.basic.smiley': 'face emotion happy лицо улыбка эмоция',
  'qzgraph.basic.tick': 'check mark ok done yes готово',
  'qzgraph.basic.x': 'delete no wrong cancel отмена нет ошибка',
  'qzgraph.basic.no_symbol': 'forbidden stop prohibited нельзя стоп',
  'qzgraph.basic.heart': 'love like любовь',
  'qzgraph.basic.flash': 'lightning bolt electricity энергия электричество',
};
