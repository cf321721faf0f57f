document.body.textContent = 'ready';
(window as any).desktop?.sendMessage('app-load-finished');
(window as any).desktop?.registerMsgListener('args-obj', (args: unknown) => {
  document.body.textContent = JSON.stringify(args);
});
