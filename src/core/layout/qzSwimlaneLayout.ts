import { qzHierarchicalLayout } from './qzHierarchicalLayout';

export class qzSwimlaneLayout extends qzHierarchicalLayout {
  swimlanes: any[] = [];
  getLaneIndex(_cell: any): number {
    return 0;
  }
}
