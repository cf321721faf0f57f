// The end of the built script, which runs in a thread of its own: reads one drawing and posts its pages.
const { parentPort, workerData } = require('node:worker_threads');
createReader().then(reader => {
  const input = reader._malloc(workerData.length || 1);
  reader.HEAPU8.set(workerData, input);
  const output = reader._convertVSDToSVG_JS(input, workerData.length);
  const end = reader.HEAPU8.indexOf(0, output);
  parentPort.postMessage(new TextDecoder().decode(reader.HEAPU8.slice(output, end)));
});
